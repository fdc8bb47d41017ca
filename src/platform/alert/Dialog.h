#pragma once

#include <QList>
#include <QString>
#include <functional>

namespace alert {

struct Button
{
    QString label;
    std::function<void()> pressed = {};
};

// The device's own message box, for a title, a text and one or two buttons. Closes itself on a press.
class Dialog
{
public:
    virtual ~Dialog() = default;
    // Whether the device has one; elsewhere the application shows a box of its own.
    virtual bool isSupported() const = 0;
    virtual void show(const QString& title, const QString& text, const QList<Button>& buttons) = 0;
};

// Android's message boxes, which Qt puts in the place of its own. Other systems have none that fits a
// child's tablet.
class SystemDialog : public Dialog
{
public:
    bool isSupported() const override;
    void show(const QString& title, const QString& text, const QList<Button>& buttons) override;
};

// For headless runs: there is no such box.
class NoDialog : public Dialog
{
public:
    bool isSupported() const override { return false; }
    void show(const QString&, const QString&, const QList<Button>&) override {}
};

} // namespace alert

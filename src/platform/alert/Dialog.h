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
    // False when it could not come up. When it goes without a press, as by the device's back key, only the
    // last function is called.
    virtual bool show(const QString& title, const QString& text, const QList<Button>& buttons,
                      const std::function<void()>& dismissed = {}) = 0;
};

// Android's message boxes, which Qt puts in the place of its own. Other systems have none that fits a
// child's tablet.
class SystemDialog : public Dialog
{
public:
    bool isSupported() const override;
    bool show(const QString& title, const QString& text, const QList<Button>& buttons,
              const std::function<void()>& dismissed = {}) override;
};

// For headless runs: there is no such box.
class NoDialog : public Dialog
{
public:
    bool isSupported() const override { return false; }
    bool show(const QString&, const QString&, const QList<Button>&, const std::function<void()>&) override
    {
        return false;
    }
};

} // namespace alert

#pragma once

#include "platform/controls/BorderBox.h"
#include "platform/controls/Button.h"
#include "platform/controls/List.h"
#include "platform/display/Tween.h"

namespace login {

// A list of names that rolls down below a field at the press of a button, and up again at a choice or a press
// anywhere else. It takes two names to be of use.
class CalloutBox : public controls::BorderBox
{
    Q_OBJECT

public:
    using Filter = std::function<bool(const QString&)>;

    // A press on the field leaves the list open, so that typing can narrow it down.
    CalloutBox(controls::Button& opener, display::DisplayObject& field, double rowHeight);

    void setNames(const QStringList& names);
    // None shows all. The list keeps its height.
    void setFilter(const Filter& filter);

    bool isUsable() const;
    // Until it has rolled up.
    bool isOpen() const { return isVisible(); }
    double openHeight() const;

signals:
    void usableChanged(bool isUsable);
    void openChanged(bool isOpen);
    void chosen(const QString& name);

private:
    void toggle();
    void open();
    void close();
    void closeFor(QPointF press);
    void roll(double from, double to);

    QPointer<controls::Button> m_opener;
    QPointer<display::DisplayObject> m_field;
    double m_rowHeight;
    std::shared_ptr<controls::Collection> m_names;
    controls::List m_list;
    QPointer<display::Animation> m_rolling;
};

} // namespace login

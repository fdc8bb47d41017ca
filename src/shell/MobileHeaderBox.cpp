#include "shell/MobileHeaderBox.h"

#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"

namespace shell {

MobileHeaderBox::MobileHeaderBox()
    : m_logout("Sign out")
{
    setHeight(72);
    layOutInRow(Qt::AlignVCenter, {.left = 24, .right = 24});
    m_name.place({.percentWidth = 100});
    add(m_name);
    add(m_logout);
    connect(&m_logout, &DisplayObject::tapped, this, [this] { runCommander(app::SharedActions::LOG_OFF); });
}

void MobileHeaderBox::registerLocalCommanderActions(app::Commander& commander)
{
    commander.registerAction(app::HeaderActions::SHOW_HEADER, this, &MobileHeaderBox::showHeader);
    commander.registerAction(app::HeaderActions::HIDE_HEADER, this, &MobileHeaderBox::hideHeader);
}

void MobileHeaderBox::showHeader(bool, const QString& studentName, const QString&, const QString&,
                                 const amf::List<ClassRecord>& classes, int defaultClassIndex)
{
    if (!studentName.isEmpty())
        m_name.setText(studentName);
    if (!classes.isEmpty())
        m_class = classes.value(defaultClassIndex);
    show();
}

} // namespace shell

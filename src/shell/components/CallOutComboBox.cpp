/*
 * Shows the current class on a button and unrolls the list of classes in a callout. setDataList()
 * fills both; after that a press goes through pressButton() to unroll() or rollUp(), and a chosen
 * row through pick() to the commander. m_wipe tracks one animation at a time, so pressButton()
 * settles a running one with stopWipe() before it starts another. While offline the list does not
 * unroll, and the press is reported instead.
 */
#include "shell/components/CallOutComboBox.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/HeaderActions.h"
#include "app/actions/SharedActions.h"
#include "app/logging/FlurryLogTypeEnum.h"

namespace shell {

using controls::Callout;
using controls::List;
using controls::TextRow;

constexpr double mostRowsInSight = 3.5;
constexpr double wipeSeconds = 0.5;

CallOutComboBox::CallOutComboBox()
    : m_list([this] {
        return std::make_unique<TextRow>(
            [this](const QVariant& item) { return labelOf(m_classes.value(item.toInt())); }, "ClassRow");
    })
{
    m_button.setStyleName("ClassSelection");
    m_button.place({.percentWidth = 100, .percentHeight = 100});
    add(m_button);
    m_callout.setStyleName("ClassDropDown");
    const double padding = m_callout.styleNumber("padding");
    m_callout.layOutInColumn(Qt::AlignLeft | Qt::AlignTop, {padding, padding, padding, padding});
    m_callout.add(m_list);
    connect(&m_button, &DisplayObject::pressed, this, &CallOutComboBox::pressButton);
    connect(&m_list, &List::selected, this, &CallOutComboBox::pick);
    connect(&m_list, &List::rowTapped, &m_callout, &Callout::close);
    connect(&m_callout, &Callout::closed, this, &CallOutComboBox::stopWipe);
    setDataList({});
}

CallOutComboBox::~CallOutComboBox() = default;

void CallOutComboBox::setCommander(app::Commander* commander)
{
    m_commander = commander;
    if (!commander)
        m_callout.close();
}

void CallOutComboBox::cleanUp()
{
    setCommander(nullptr);
    setDataList({});
}

QString CallOutComboBox::labelOf(const ClassRecord& record) const
{
    const QString label = record ? amf::toText(record->member(m_labelField)) : QString();
    return label.isEmpty() ? m_prompt : label;
}

void CallOutComboBox::setDataList(const Classes& classes)
{
    // The list's items are only positions in m_classes, where each row looks up its text, so the
    // classes have to be in place before the list gets its items.
    m_classes = classes;
    auto rows = std::make_shared<QVariantList>();
    for (int i = 0; i < classes.size(); ++i)
        rows->append(i);
    m_list.setItems(std::make_shared<controls::Collection>(rows));
    m_widthForNames = 0;
    // Measures by putting each name on the real button; without validateNow() the preferred size
    // could still be that of the label before. setSelectedIndex(0) below then puts the right label
    // back.
    for (const ClassRecord& record : classes) {
        m_button.setLabel(labelOf(record));
        m_button.validateNow();
        m_widthForNames = std::max(m_widthForNames, m_button.preferredSize().width());
    }
    m_button.setEnabled(classes.size() > 1);
    if (!classes.isEmpty())
        setSelectedIndex(0);
}

void CallOutComboBox::setSelectedIndex(int index)
{
    m_selectedIndex = index;
    m_list.setSelectedIndex(index);
    m_button.setLabel(labelOf(selectedItem()));
}

void CallOutComboBox::pressButton()
{
    if (!m_commander)
        return;
    stopWipe();
    if (m_isOffline || m_callout.isOpen())
        rollUp();
    else
        unroll();
    if (m_isOffline) {
        logUsage(true);
        m_commander->run(app::SharedActions::CHANGE_CLASS_OFFLINE);
    }
}

// Shows the end of a running wipe, without the closing that may have been due then.
void CallOutComboBox::stopWipe()
{
    if (!m_wipe)
        return;
    // Has to come before finish(), or the end of a roll-up could close the callout that
    // pressButton() is about to handle.
    m_wipe->disconnect(&m_callout);
    m_wipe->finish();
}

void CallOutComboBox::wipe(double from, double to)
{
    // The height moves in a straight line: from 0 to 213, half way gives 106.5.
    m_wipe = &display::play({.target = &m_list, .seconds = wipeSeconds, .step = [=, this](double progress) {
                                 m_list.setHeight(from + (to - from) * progress);
                             }});
}

void CallOutComboBox::unroll()
{
    const double rowHeight = m_button.height();
    // A row is as high as the button. At 61 per row, two classes give 122; five are cut to 3.5
    // rows, 213.5, and floored to 213.
    m_popUpHeight = std::floor(std::min<double>(double(m_classes.size()), mostRowsInSight) * rowHeight);
    m_list.setWidth(std::max(m_button.width(), m_widthForNames));
    m_list.setHeight(0);
    m_callout.open(m_button);
    wipe(0, m_popUpHeight);
}

void CallOutComboBox::rollUp()
{
    if (!m_callout.isOpen())
        return;
    wipe(m_popUpHeight, 0);
    // The callout closes only when the list has shrunk to nothing; stopWipe() cuts this
    // connection.
    connect(m_wipe, &display::Animation::ended, &m_callout, &Callout::close);
}

void CallOutComboBox::pick(int index)
{
    // Done even without a bus, and before the action runs, so that selectedItem() is already the
    // new class.
    setSelectedIndex(index);
    m_callout.close();
    if (!m_commander)
        return;
    logUsage(false);
    m_commander->run(app::HeaderActions::CLASS_CHANGED, selectedItem());
}

void CallOutComboBox::logUsage(bool isRefused)
{
    // Both callers have checked m_commander before.
    m_commander->run(app::FlurryActions::LOG_USAGE, app::FlurryLogTypeEnum::PRESS_CHANGE_CLASS,
                     QVariantMap{{"classCount", int(m_classes.size())},
                                 {"isOffline", m_isOffline},
                                 {"disableForOffline", isRefused}});
}

} // namespace shell

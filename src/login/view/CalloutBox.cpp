#include "login/view/CalloutBox.h"

#include "platform/display/Stage.h"

namespace login {

static constexpr double RollTime = 0.25; // seconds
static constexpr double Border = 2;
static constexpr double DEFAULT_MAXDISPLAY_LEN = 3.5;

CalloutBox::CalloutBox(controls::Button& opener, display::DisplayObject& field, double rowHeight)
    : m_opener(&opener)
    , m_field(&field)
    , m_rowHeight(rowHeight)
    , m_entries(std::make_shared<controls::Collection>())
    , m_list([this] {
        auto row =
            std::make_unique<controls::TextRow>([this](const QVariant& entry) { return textOf(entry); });
        row->setStyleName("Offline_UserItem_Renderer");
        row->setStyle("rowHeight", m_rowHeight);
        return row;
    })
{
    setStyleName("offlineUserList");
    setVisible(false);
    m_list.setItems(m_entries);
    m_list.setStyle("backgroundColor", "transparent");
    m_list.place({.left = Border, .right = Border, .top = Border, .bottom = Border});
    add(m_list);
    connect(&opener, &DisplayObject::pressed, this, &CalloutBox::toggle);
    connect(&m_list, &controls::List::rowTapped, this, [this](int index) {
        const QString text = textOf(m_entries->at(index));
        emit chosen(text.isEmpty() ? m_prompt : text);
        close();
    });
}

QString CalloutBox::textOf(const QVariant& entry) const
{
    return m_labelField.isEmpty() ? entry.toString() : entry.toMap().value(m_labelField).toString();
}

void CalloutBox::setDataList(const QVariantList& entries)
{
    *m_entries->array() = entries;
    m_entries->refresh();
    m_list.setItems(m_entries);
    emit usableChanged(isUsable());
}

void CalloutBox::setFilter(const Filter& filter)
{
    m_entries->setFilter(filter ? [=, this](const QVariant& entry) { return filter(textOf(entry)); }
                                : controls::Collection::Filter());
    m_list.setItems(m_entries);
}

bool CalloutBox::isUsable() const
{
    return m_entries->array()->size() > 1;
}

double CalloutBox::openHeight() const
{
    const double mostRows = m_maxDisplayLen > 0 ? m_maxDisplayLen : DEFAULT_MAXDISPLAY_LEN;
    const double rows = std::min<double>(m_entries->array()->size(), mostRows);
    return isUsable() ? rows * m_rowHeight + 2 * Border : 0;
}

void CalloutBox::toggle()
{
    isOpen() ? close() : open();
}

void CalloutBox::open()
{
    if (openHeight() <= 0 || !stage())
        return;
    setVisible(true);
    bringToFront();
    connect(&stage()->pointer(), &display::Pointer::pressed, this, &CalloutBox::closeFor,
            Qt::UniqueConnection);
    emit openChanged(true);
    roll(0, openHeight());
}

void CalloutBox::close()
{
    roll(height(), 0); // it may be closing already
    connect(m_rolling, &display::Animation::ended, this, [this] {
        emit openChanged(false);
        setVisible(false);
        if (stage())
            disconnect(&stage()->pointer(), nullptr, this, nullptr);
    });
}

void CalloutBox::closeFor(QPointF press)
{
    const auto isOn = [&](const DisplayObject* object) {
        return object && object->isVisible() && object->contentBounds().contains(object->fromGlobal(press));
    };
    if (!isOn(m_opener) && !isOn(this) && !isOn(m_field))
        close();
}

void CalloutBox::roll(double from, double to)
{
    if (m_rolling)
        m_rolling->stop();
    setHeight(from);
    m_rolling =
        &display::play(display::Tween{.target = this, .seconds = RollTime, .step = [=, this](double part) {
                                          setHeight(from + (to - from) * part);
                                      }});
}

} // namespace login

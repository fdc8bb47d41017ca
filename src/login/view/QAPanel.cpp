/*
 * Builds a panel of test controls and turns them into settings, file removals and commands.
 * Choosing a service marks its button and either puts it to use at once or, for "Input", shows a
 * field for a typed address first. The test mode and its server address go straight into the
 * shared settings, without the commander. The other buttons made by addButton() with an action do
 * nothing until there is a commander.
 */
#include "login/view/QAPanel.h"

#include "app/actions/LoginActions.h"
#include "app/actions/SharedActions.h"

namespace login {

using namespace app::LoginActions;

static const QString Live = QStringLiteral("LIVE");
static const QString Input = QStringLiteral("Input");
static constexpr int LastVersion = 19; // of the activity packages that are looked for
static constexpr double RowWidth = 276;

QAPanel::QAPanel(preferences::IFileManager& files, app::TestSettings& settings)
    : m_files(files)
    , m_settings(settings)
    , m_testMode("Test mode")
{
    setStyleName("qaServicePanel");
    layOutInColumn(Qt::AlignLeft | Qt::AlignTop, {12, 12, 12, 12});
    setGap(6);

    m_serviceSelector.setWidth(RowWidth);
    add(m_serviceSelector);
    // Kept because choose() shows and hides this row and entryPoint() asks whether it is visible,
    // so it must exist before either is called.
    m_entryPointBox = &addRow();
    addField(*m_entryPointBox, m_entryPoint, 216);
    addButton(*m_entryPointBox, "Go", [this] { takeIntoUse(); });

    display::Group& test = addRow();
    test.add(m_testMode);
    addField(test, m_testServerIp, 150);
    connect(&m_testMode, &controls::Toggle::toggled, this, &QAPanel::switchTestMode);
    connect(&m_testServerIp, &controls::TextInput::edited, this,
            [this](const QString& address) { m_settings.server = address; });

    addField(addRow(), m_htmlPageLink, RowWidth);
    m_htmlPageLink.setPrompt("Live match page");
    m_htmlPageLink.setEnabled(false);
    // Made without an action, since its handler needs the button itself for the label. It
    // therefore works without a commander as well.
    auto* pageSwitch = &addButton(addRow(), "Input Quorra Link", {});
    connect(pageSwitch, &DisplayObject::tapped, this, [this, pageSwitch] {
        m_htmlPageLink.setEnabled(!m_htmlPageLink.isEnabled());
        // The label names what the next press does, not the present state.
        pageSwitch->setLabel(m_htmlPageLink.isEnabled() ? "Load Server Quorra" : "Input Quorra Link");
    });
    display::Group& page = addRow();
    // m_commander needs no test here: addButton() calls an action when there is one.
    addButton(page, "Save", [this] { m_commander->run(SAVE_INPUT_HTML_PAGE); });
    addButton(page, "Reload", [this] { m_commander->run(RELOAD_HTML_PAGE); });

    display::Group& remove = addRow();
    remove.make<controls::Label>("Remove");
    for (const QString& folder : {QStringLiteral("common"), QStringLiteral("vendor")}) {
        auto& box = remove.make<controls::Toggle>(folder);
        // The folder's name is captured as a copy, because the loop's reference ends long before
        // the toggle is used.
        connect(&box, &controls::Toggle::toggled, this,
                [this, folder] { m_files.removeFolder({}, folder, true); });
    }
    display::Group& content = addRow();
    addField(content, m_forceDelete, 190);
    m_forceDelete.setPrompt("Activity ids");
    addButton(content, "Delete", [this] { removeHtmlContent(); });
}

display::Group& QAPanel::addRow()
{
    auto& row = make<display::Group>();
    row.layOutInRow(Qt::AlignLeft | Qt::AlignVCenter);
    return row;
}

controls::Button& QAPanel::addButton(display::Group& row, const QString& label,
                                     const std::function<void()>& action)
{
    auto& button = row.make<controls::Button>(label);
    button.setStyleName("qaButton");
    button.setHeight(34);
    if (action)
        connect(&button, &DisplayObject::tapped, this, [this, action] {
            if (m_commander)
                action();
        });
    return button;
}

void QAPanel::addField(display::Group& row, controls::TextInput& field, double width)
{
    field.setSize(width, 32);
    row.add(field);
}

// Can be called again: buttons and pointers of the last list are dropped first, and the new
// handlers hold positions in the new list.
void QAPanel::setServices(const QVariantList& services)
{
    m_services = services;
    m_serviceSelector.clear();
    m_serviceButtons.clear();
    constexpr int perRow = 3;
    constexpr double width = RowWidth / perRow;
    int live = -1;
    for (int i = 0; i < int(services.size()); ++i) {
        const QString label = services[i].toMap().value("label").toString();
        auto& button = m_serviceSelector.make<controls::Toggle>(label, "Button");
        button.setStyleName("qaButton");
        // Three columns of 92, rows 38 apart. Button 4 goes to column 1, row 1, which is x = 92, y
        // = 38. The 4 taken off each width and height leaves the gaps.
        button.setPos(i % perRow * width, i / perRow * 38);
        button.setSize(width - 4, 34);
        m_serviceButtons << &button;
        connect(&button, &controls::Toggle::toggled, this, [this, i] {
            // Before the rest, since selectedServiceName() and entryPoint() both depend on the
            // choice.
            choose(i);
            if (selectedServiceName() != Input)
                takeIntoUse();
            else if (entryPoint().isEmpty() && m_commander)
                m_commander->run(LOAD_SERVICE_URL);
        });
        if (live < 0 && label == Live)
            live = i;
    }
    // Marks the first "LIVE" service without putting it to use; without one, -1 leaves every
    // button unmarked.
    choose(live);
}

void QAPanel::choose(int index)
{
    m_selected = index;
    // Sets every button, so that one at most is marked, and pressing the chosen one again does not
    // unmark it.
    for (int i = 0; i < int(m_serviceButtons.size()); ++i)
        m_serviceButtons[i]->setSelected(i == index);
    const bool isTyped = selectedServiceName() == Input;
    m_entryPointBox->setVisible(isTyped);
    // Left out of the layout as well, or the hidden row would leave a gap.
    m_entryPointBox->setIncludeInLayout(isTyped);
}

void QAPanel::takeIntoUse()
{
    if (m_commander)
        m_commander->run(app::SharedActions::UPDATE_QA_SERVICE_TYPE, selectedServiceName());
}

QString QAPanel::selectedServiceName() const
{
    // value() gives an empty result for a position outside the list, so -1 yields an empty name.
    return m_services.value(m_selected).toMap().value("label").toString();
}

QString QAPanel::selectedServiceUrl() const
{
    const QString url = m_services.value(m_selected).toMap().value("url").toString();
    // A service with no url of its own uses the typed address.
    return url.isEmpty() ? entryPoint() : url;
}

QString QAPanel::entryPoint() const
{
    // Text left over in the hidden row does not count once another service is chosen.
    return m_entryPointBox->isVisible() ? m_entryPoint.text().trimmed() : QString();
}

void QAPanel::setTestMode(bool testMode, const QString& serverAddress)
{
    const QString address = serverAddress.isEmpty() ? QStringLiteral("127.0.0.1:2000") : serverAddress;
    m_testServerIp.setText(address);
    // Written here as well as on each edit, so the settings are right before the user touches the
    // field.
    m_settings.server = address;
    m_testMode.setSelected(testMode);
    // Called directly so that the address field and the settings match even if the toggle does not
    // change.
    switchTestMode(testMode);
}

void QAPanel::switchTestMode(bool isOn)
{
    m_settings.isTestMode = isOn;
    m_testServerIp.setVisible(isOn);
}

void QAPanel::removeHtmlContent()
{
    for (const QString& activity : m_forceDelete.text().split(',')) {
        // The test for empty is needed because all_of() is true for an empty text. Spaces are not
        // digits, so in "12, 7" the second entry is skipped.
        const bool isId = !activity.isEmpty() && std::ranges::all_of(activity, [](QChar character) {
            return character >= u'0' && character <= u'9';
        });
        // The installed version is not looked up; all are tried. "12" asks for "html" in "12_1/"
        // to "12_19/", 19 removals.
        for (int version = 1; isId && version <= LastVersion; ++version)
            m_files.removeFolder(activity + '_' + QString::number(version) + '/', "html", true);
    }
}

} // namespace login

/*
 * Shows the bar above the student area and slides it in and out. Most requests come through the
 * commander: showHeader() takes in names, classes, colour and face before the slide, and
 * slideOut() removes the bar. A show that arrives before the component is created waits in
 * m_pendingShow until finishCreation() runs it. cleanUp() empties the bar for the next student,
 * after which it needs its configuration and preferences again.
 */
#include "shell/MobileHeaderBox.h"

#include "app/actions/FlurryActions.h"
#include "app/actions/SharedActions.h"
#include "app/actions/TestActions.h"
#include "app/logging/FlurryLogTypeEnum.h"
#include "app/logging/Log.h"
#include "app/models/ViewTypeEnum.h"
#include "app/util/ColorGenerator.h"
#include "platform/display/Tween.h"
#include "platform/style/Texts.h"
#include "preferences/UserPreferenceKeyEnums.h"

namespace shell {

namespace Header = app::HeaderActions;
namespace Shared = app::SharedActions;
using controls::List;

constexpr double slideSeconds = 1;

MobileHeaderBox::MobileHeaderBox(FacesDbSql& faces)
    : BorderBox("HeaderBar")
    , m_bgImage("headerHills")
    , m_face(faces)
    , m_buttonList([] { return std::make_unique<HeaderItemRenderer>(); }, Qt::Horizontal, "HeaderButtons")
    , m_logoutBox(m_logoutButton)
{
    build();
    // 0 selects DefaultColour, so the bar has a colour before any student's is known.
    setColour(0);
    connect(this, &Component::created, this, &MobileHeaderBox::finishCreation);
    connect(&m_buttonList, &List::rowTapped, this, &MobileHeaderBox::pressButton);
    connect(&m_connectionButton, &DisplayObject::pressed, this, &MobileHeaderBox::pressConnection);
    connect(&m_face, &DisplayObject::pressed, this, [this] {
        runCommander(app::FlurryActions::LOG_USAGE, app::FlurryLogTypeEnum::PRESS_FACE_BUTTON);
    });
    connect(&m_logoutButton, &DisplayObject::pressed, this, [this] {
        logUsage(app::FlurryLogTypeEnum::PRESS_LOGOUT_WINDOW);
        showLogout();
    });
    // The button merely opens the question; the sign-out is sent when that is confirmed.
    connect(&m_logoutBox, &LogoutBox::confirmed, this, [this] { runCommander(Shared::LOG_OFF); });
    connect(&m_logoutBox, &LogoutBox::asked, this, &MobileHeaderBox::soundLogout);
}

void MobileHeaderBox::build()
{
    setStyleName("MobileHeaderBarStyle");
    setHeight(Height);
    setGap(12);
    layOutInRow(Qt::AlignVCenter, {.left = 12, .right = 16, .bottom = 5});

    // Added first and kept out of the row, the picture lies behind the other parts; arrange()
    // stretches it over the whole bar.
    m_bgImage.setIncludeInLayout(false);
    m_bgImage.setTouchable(false);
    add(m_bgImage);

    const double faceSize = styleNumber("faceMakerSize");
    // Both axes use the factor from the width, which keeps the proportions: a size of 40 for a
    // face 160 wide gives 0.25.
    m_face.setScales(faceSize / m_face.width(), faceSize / m_face.width());
    QPainterPath round;
    round.addEllipse(m_face.contentBounds());
    m_face.setMask(round);
    m_face.hide();
    add(m_face);

    m_nameBox.layOutInColumn();
    m_nameBox.setGap(0);
    m_studentName.setStyleName("HeaderStudentName");
    m_schoolName.setStyleName("HeaderSchoolName");
    for (controls::Label* label : {&m_studentName, &m_schoolName}) {
        label->place({.percentWidth = 100});
        m_nameBox.add(*label);
    }
    m_nameBox.place({.percentWidth = 100}); // all that the others leave
    add(m_nameBox);
    m_classComboBox.setSize(styleNumber("classSelectorWidth"), 46);
    add(m_classComboBox);
    showClassSelector(false); // until there are classes to choose from

    add(m_buttonList);
    add(m_connectionButton);
    m_logoutButton.setStyleName("Button_Logout");
    add(m_logoutButton);
    // Hangs below the bar, where arrange() places it, and must not take room in the row.
    m_logoutBox.setIncludeInLayout(false);
    add(m_logoutBox);
}

void MobileHeaderBox::arrange(QSizeF size)
{
    BorderBox::arrange(size);
    // The classes stand beside the name, however short that is, and may take what it leaves.
    const double end = m_classComboBox.x() + m_classComboBox.width();
    // Say the name box is at 60, 300 wide, and the classes at 372, 150 wide, so they end at 522. A
    // name that needs 120 moves the classes to 60 + 120 + 12 = 192 and leaves them 330. If their
    // names need 200 they get 200; if 400, they get 330.
    m_nameBox.takeSize({std::min(m_nameBox.width(), m_nameBox.preferredSize().width()), m_nameBox.height()});
    m_classComboBox.setX(m_nameBox.x() + m_nameBox.width() + gap());
    const double needed = std::min(m_classComboBox.widthForNames(), end - m_classComboBox.x());
    m_classComboBox.takeSize({std::max(m_classComboBox.width(), needed), m_classComboBox.height()});
    m_bgImage.takeSize(size);
    m_logoutBox.takeSize(m_logoutBox.preferredSize());
    // Ten below the bar, with its right edge in line with the row, whose padding there is 16 too.
    m_logoutBox.setPos(size.width() - m_logoutBox.width() - 16, size.height() + 10);
}

// Showing and hiding are each registered under two action names, so a change to showHeader() or
// slideOut() affects the senders of both.
void MobileHeaderBox::registerLocalCommanderActions(app::Commander& commander)
{
    using This = MobileHeaderBox;
    m_classComboBox.setCommander(&commander);
    commander.registerAction(Shared::SWITCH_TO_OFFLINE, this, &This::switchToOffline);
    commander.registerAction(Shared::UPDATE_CONNECTION_INDICATOR, this, &This::updateConnection);
    commander.registerAction(Header::HIDEHEADER, this, &This::slideOut);
    commander.registerAction(Header::SHOWHEADER, this, &This::showHeader);
    commander.registerAction(Header::LOCK_HEADER, this, &This::lock);
    commander.registerAction(Header::SHOW_HEADER, this, &This::showHeader);
    commander.registerAction(Header::HIDE_HEADER, this, &This::slideOut);
    commander.registerAction(Header::REFRESH_CLASS_CLICK, this, &This::refreshClass);
    commander.registerAction(Header::UPDATE_HEADER_POINT, this, &This::updatePoints);
    commander.registerAction(Header::UPDATE_HEADER_HIGHLIGHT, this, &This::highlight);
    commander.registerAction(Header::UPDATE_HEADER_DOWNLOAD, this, &This::updateDownloads);
    commander.registerAction(Header::SET_HEADER_BUTTONS, this, &This::setHeaderButtons);
    commander.registerAction(Header::HIDE_LOGOUT, this, &This::hideLogout);
    commander.registerAction(Header::SHOW_LOGOUT, this, &This::showLogout);
}

void MobileHeaderBox::registerTestCommanderActions(app::Commander& commander)
{
    // Outside QA the test actions are not registered at all. Within it, a test changes the
    // connection by the same path as a press on the button.
    if (!app::isQAEnvironment())
        return;
    commander.registerAction(app::TestActions::TEST_HEADER_CLICK, this, &MobileHeaderBox::testClick);
    commander.registerAction(app::TestActions::TEST_CHANGE_CONNECTION, this,
                             &MobileHeaderBox::pressConnection);
}

// The bar starts off the screen, so that a waiting show slides it in from there. The exchange
// empties m_pendingShow before the call, so it runs once.
void MobileHeaderBox::finishCreation()
{
    slideOut(false);
    if (const auto show = std::exchange(m_pendingShow, {}))
        show();
}

// A negative target is the way out, any other the way in. A slide still running is stopped first,
// or two would move y at once.
void MobileHeaderBox::slideTo(double target, bool animated)
{
    if (m_slide)
        m_slide->stop();
    // For a target of -60, y = -60 or less counts as arrived; for 0, y = 0 or more. Then no second
    // of animation is spent on standing still.
    const bool isThere = target < 0 ? y() <= target : y() >= target;
    if (isThere || !animated)
        return setY(target);
    m_slide = &display::play({.target = this, .seconds = slideSeconds, .values = {{"y", target}}});
}

// Null texts, an empty class list without a name and a negative colour each mean "leave as it is",
// so the bar can be shown again without repeating its data.
void MobileHeaderBox::showHeader(bool animated, const QString& displayName, const QString& schoolName,
                                 const QString& faceSetting, const Classes& classes, int selectedIndex,
                                 int colour)
{
    if (!isCreated()) {
        // Holds copies of the arguments. A second show before creation replaces the first, so only
        // the latest is run.
        m_pendingShow = [=, this] {
            showHeader(animated, displayName, schoolName, faceSetting, classes, selectedIndex, colour);
        };
        return;
    }
    // Who came by single sign-on cannot change the way they work.
    if (m_config && !m_config->userName().isEmpty()) {
        m_connectionButton.setVisible(!m_config->isSSO());
        m_connectionButton.setIncludeInLayout(!m_config->isSSO());
    }
    // Both texts must be given; an empty one that is not null clears its label.
    if (!displayName.isNull() && !schoolName.isNull()) {
        m_studentName.setText(displayName);
        m_schoolName.setText(schoolName);
    }
    // Whoever names the student tells all their classes, which may be none.
    if (!displayName.isNull() || !classes.isEmpty())
        setClasses(classes, selectedIndex);
    if (colour >= 0)
        setColour(colour);
    if (!faceSetting.isNull())
        setFace(faceSetting);
    slideIn(animated);
}

void MobileHeaderBox::setClasses(const Classes& classes, int selectedIndex)
{
    m_classComboBox.setLabelField(style::text("ClassroomName"));
    m_classComboBox.setPrompt(style::text("Please_select_a_class"));
    m_classComboBox.setDataList(classes);
    // The index counts in the new list, so it is set after that.
    m_classComboBox.setSelectedIndex(selectedIndex);
    // A single class leaves nothing to choose, but the list still holds it.
    showClassSelector(classes.size() > 1);
    m_classComboBox.setIsOffline(m_isOffline);
}

void MobileHeaderBox::showClassSelector(bool show)
{
    // Both go together, or the hidden selector would keep its place in the row.
    m_classComboBox.setVisible(show);
    m_classComboBox.setIncludeInLayout(show);
}

void MobileHeaderBox::setColour(int colour)
{
    const int chosen = colour == 0 ? DefaultColour : colour;
    setStyle("backgroundColor", QColor(app::ColorGenerator::getLightColor(chosen, 0.5)));
    m_bgImage.setTint(QColor(chosen));
}

void MobileHeaderBox::setFace(const QString& setting)
{
    m_face.setFace(setting);
    m_face.show();
    // Stores what m_face reports after the change, not the text passed in. Without preferences the
    // face is shown but not kept.
    if (m_userPref)
        m_userPref->setPreference(preferences::UserPreferenceKeyEnums::FACE_SETTING, m_face.getFaceSetting());
}

void MobileHeaderBox::cleanUp()
{
    m_classComboBox.cleanUp();
    showClassSelector(false);
    ComponentBaseClass::cleanUp();
    m_userPref.reset();
    m_isNetworkAvailable = {};
    // showHeader() tests this pointer; until setConfig() is called again, it leaves the connection
    // button as it is.
    m_config = nullptr;
    // A show still waiting holds this student's name and classes and must not run later.
    m_pendingShow = {};
    m_lastPoints.clear();
    // Not a number is unequal to every count, zero included, so no real count can match it.
    m_lastDownloadCount = qQNaN();
    m_selectedView.clear();
    setHeaderButtons({});
    // The next student must not see this one, not even while theirs is loading.
    m_studentName.setText({});
    m_schoolName.setText({});
    m_face.hide();
}

} // namespace shell

/*
 * Stacks the layers of the root view and decides which of them can be seen. The constructor adds
 * the lasting ones, and the first showStudent() slips the student area and its header in beneath
 * the pop-ups. The busy overlay depends on the request and on whether a pop-up is open;
 * updateBusyBox() weighs both whenever either changes.
 */
#include "shell/MainNavigatorView.h"

#include "shell/MobileHeaderBox.h"

namespace shell {

MainNavigatorView::MainNavigatorView(FacesDbSql& faces)
    : m_faces(faces)
{
    for (DisplayObject* layer : std::initializer_list<DisplayObject*>{&m_bgContainer, &m_loginScreen,
                                                                      &m_popUpContainer, &m_busyBox}) {
        layer->place({.percentWidth = 100, .percentHeight = 100});
        add(*layer);
    }
    // Their empty parts let touches through to the layers beneath.
    for (Component* layer : std::initializer_list<Component*>{&m_loginScreen, &m_popUpContainer, &m_busyBox})
        layer->setTouchBox(false);
    m_popUpContainer.hide(); // until there is a message
    m_busyBox.hide();
    connect(&m_popUpContainer, &QGraphicsObject::visibleChanged, this, &MainNavigatorView::updateBusyBox);
}

MainNavigatorView::~MainNavigatorView() = default;

void MainNavigatorView::showLogin()
{
    showState(true);
}

void MainNavigatorView::showStudent()
{
    if (!m_studentContent) {
        m_studentContent = new Group;
        m_studentContent->setParent(this);
        m_studentContent->place({.percentWidth = 100, .percentHeight = 100});
        m_studentContent->setTouchBox(false);
        // The index is looked up anew for each insertion: with pop-ups at 2, the content takes 2
        // and the header then takes 3, so the header lies above the content.
        addAt(*m_studentContent, children().indexOf(&m_popUpContainer));
        m_headerPanel = std::make_unique<MobileHeaderBox>(m_faces);
        m_headerPanel->place({.percentWidth = 100});
        addAt(*m_headerPanel, children().indexOf(&m_popUpContainer));
    }
    showState(false);
}

void MainNavigatorView::showState(bool isLogin)
{
    m_isLogin = isLogin;
    m_loginScreen.setVisible(isLogin);
    if (m_studentContent) {
        m_studentContent->setVisible(!isLogin);
        m_headerPanel->setVisible(!isLogin);
    }
}

void MainNavigatorView::showBusyIndicator(bool show, const QString& text)
{
    // Requests are not counted: a single false ends the display however often true was passed.
    if (std::exchange(m_isBusy, show) == show)
        return;
    m_busyBox.setMessage(show ? text : QString());
    updateBusyBox();
}

void MainNavigatorView::updateBusyBox()
{
    const bool isShown = m_isBusy && !m_popUpContainer.isVisible();
    m_busyBox.setVisible(isShown);
    // Disabling reaches the pop-ups too, so a message that opens meanwhile has to lift it, or
    // nobody could answer it.
    setEnabled(!isShown);
}

void MainNavigatorView::setIsAndroidIpadSize(bool isLarge)
{
    if (isLarge)
        m_bgContainer.setLoginImageName("ipadBackgroundImageSkin");
}

} // namespace shell

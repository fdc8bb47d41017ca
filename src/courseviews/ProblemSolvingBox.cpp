/*
 * Draws the problem-solving view: a title, a list of categories and a list of games, each list
 * with its own kind of row. A row unpacks its item in itemChanged and turns it into label, style
 * and picture. The row of a game leaves its whole look to a GameButton, which reads the picture's
 * path from the style value iconSkin.
 */
#include "courseviews/ProblemSolvingBox.h"

#include "courseviews/GameLists.h"
#include "platform/style/Texts.h"

#include <QPainter>

namespace courseviews {

GameItemRenderer::GameItemRenderer()
    : ButtomItemRendererBase("GameCategory")
{
    setStyleName("ProblemSolving_Category");
}

void GameItemRenderer::itemChanged()
{
    const auto category = item().value<std::shared_ptr<ProblemSolvingCourse>>();
    // Without a category the label is emptied, so that no earlier name stays.
    setLabel(category ? category->course : QString());
}

GameButton::GameButton()
{
    m_disabledMark.setTouchable(false);
    add(m_disabledMark);
}

void GameButton::updateProperties()
{
    Button::updateProperties();
    // The empty picture takes the mark away when the button is enabled again.
    m_disabledMark.setPicture(isEnabled() ? style::Picture() : stylePicture("disabledMark"));
}

void GameButton::arrange(QSizeF size)
{
    Button::arrange(size);
    const QSizeF mark = m_disabledMark.preferredSize();
    m_disabledMark.setPos((size.width() - mark.width()) / 2, (size.height() - mark.height()) / 2);
    m_disabledMark.takeSize(mark);
}

void GameButton::drawIcon(QPainter& painter, const QRectF& area)
{
    // The path is looked up in the Qt resources. If no picture can be loaded from there, the
    // button draws its usual icon.
    const QPixmap picture(":/" + styleText("iconSkin"));
    if (picture.isNull())
        return Button::drawIcon(painter, area);
    // Fits the picture into the area without distortion: 200 x 100 in an area of 50 x 50 becomes
    // 50 x 25, centred with 12.5 free above and below.
    const QSizeF size = QSizeF(picture.size()).scaled(area.size(), Qt::KeepAspectRatio);
    const QPointF corner = area.center() - QPointF(size.width(), size.height()) / 2;
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawPixmap(QRectF(corner, size), picture, QRectF(picture.rect()));
}

ProblemSolvingGameRenderer::ProblemSolvingGameRenderer()
    : Row("GameRow")
{
    m_itemButton.setTouchable(false); // the row takes the press
    add(m_itemButton);
}

void ProblemSolvingGameRenderer::itemChanged()
{
    // A QVariant goes by the exact type, so games have to be put into the list as pointers to
    // MyGameItem, also those that are a ProblemSolvingGame.
    const auto game = item().value<std::shared_ptr<MyGameItem>>();
    if (!game)
        return;
    // A game that still lacks files gets the download look.
    m_itemButton.setStyleName(game->fileLinkList.isEmpty() ? "Button_Problem_Solving"
                                                           : "Button_Problem_Solving_Download");
    m_itemButton.setStyle("iconSkin", game->iconPath);
    m_itemButton.setLabel(game->name);
}

void ProblemSolvingGameRenderer::arrange(QSizeF size)
{
    m_itemButton.takeSize(size);
    Row::arrange(size);
}

ProblemSolvingBox::ProblemSolvingBox()
    : m_titleTxt(style::text("ProblemSolvingTitle"))
    , m_contentList([] { return std::make_unique<GameItemRenderer>(); })
    , m_gameList([] { return std::make_unique<ProblemSolvingGameRenderer>(); })
{
    m_titleTxt.setStyleName("CourseTitle");
    m_contentList.setStyleName("GameWheel");
    m_contentList.place({.percentWidth = 100});
    m_gameList.setStyleName("CourseList");
    m_gameList.place({.percentWidth = 100, .percentHeight = 100});
    for (DisplayObject* part : QList<DisplayObject*>{&m_titleTxt, &m_contentList, &m_gameList})
        m_panel.add(*part);
    add(m_panel);
}

} // namespace courseviews

#pragma once

#include "courseviews/ContentPanel.h"
#include "platform/controls/ButtomItemRendererBase.h"
#include "platform/controls/Button.h"
#include "platform/controls/Image.h"
#include "platform/controls/WheelList.h"

namespace courseviews {

// One category of games.
class GameItemRenderer : public controls::ButtomItemRendererBase
{
    Q_OBJECT

public:
    GameItemRenderer();

protected:
    void itemChanged() override;
};

// A game's button, with the game's own picture where the application has it. Further properties:
//   iconSkin      the picture's file, among those built into the application; it takes the icon's place
//   disabledMark  lies over a disabled button
class GameButton : public controls::Button
{
    Q_OBJECT

public:
    GameButton();

protected:
    void updateProperties() override;
    void arrange(QSizeF size) override;
    void drawIcon(QPainter& painter, const QRectF& area) override;

private:
    controls::Image m_disabledMark;
};

// One game; the look of its button tells whether it has still to be fetched.
class ProblemSolvingGameRenderer : public controls::Row
{
    Q_OBJECT

public:
    ProblemSolvingGameRenderer();

    GameButton& itemButton() { return m_itemButton; }

protected:
    void itemChanged() override;
    QSizeF measure() override { return m_itemButton.preferredSize(); }
    void arrange(QSizeF size) override;
    void draw(QPainter&) override {}

private:
    GameButton m_itemButton;
};

// The problem-solving view: a wheel of categories, and the games of the one in its middle.
class ProblemSolvingBox : public display::Group
{
    Q_OBJECT

public:
    ProblemSolvingBox();

    controls::WheelList& contentList() { return m_contentList; }
    controls::List& gameList() { return m_gameList; }

private:
    ContentPanel m_panel;
    controls::Label m_titleTxt;
    controls::WheelList m_contentList;
    controls::List m_gameList;
};

} // namespace courseviews

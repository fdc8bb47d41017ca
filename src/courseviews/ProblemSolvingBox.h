#pragma once

#include "courseviews/ContentPanel.h"
#include "platform/controls/ButtomItemRendererBase.h"
#include "platform/controls/Button.h"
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

// One game; the look of its button tells whether it has still to be fetched.
class ProblemSolvingGameRenderer : public controls::Row
{
    Q_OBJECT

public:
    ProblemSolvingGameRenderer();

    const controls::Button& itemButton() const { return m_itemButton; }

protected:
    void itemChanged() override;
    QSizeF measure() override { return m_itemButton.preferredSize(); }
    void arrange(QSizeF size) override;
    void draw(QPainter&) override {}

private:
    controls::Button m_itemButton;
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

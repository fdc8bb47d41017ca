#pragma once

#include "platform/controls/Image.h"
#include "platform/controls/Row.h"
#include "player/model/ActivityAnswerModel.h"
#include "render/components/DottedLine.h"

namespace player {

// A question of the summary: its number, and whether the answer was right.
class ResultListRenderer : public controls::Row
{
    Q_OBJECT

public:
    ResultListRenderer();

protected:
    void itemChanged() override;
    QSizeF measure() override { return {120, 53}; }
    void arrange(QSizeF size) override;

private:
    controls::Label m_questionIndex;
    controls::Image m_icon;
    render::DottedLine m_dotLine;
};

} // namespace player

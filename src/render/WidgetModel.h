#pragma once

#include <QStringList>
#include <memory>

namespace render {

class ActivityAssets;

// The question's data, for widgets that are fed with it.
struct WidgetModel
{
    QStringList data;
    QStringList text;
    QStringList questions;
    QStringList answersLocal;
    QStringList answersEnglish;
    QString answerHashEnglish;
    QString answerHashLocal; // holds the English hash too: answers are compared with that
    int activityId = 0;
    int level = 0;
    int currentType = 0;
    QString guid;
    int index = 0; // the number of the renderer
};

// What a widget can be made from.
struct WidgetSource
{
    std::shared_ptr<ActivityAssets> assets;
    WidgetModel model;
};

} // namespace render

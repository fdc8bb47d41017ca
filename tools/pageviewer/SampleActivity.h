#pragma once

#include "model/page/ActivityData.h"

#include <QList>

// An activity as its package lies on the disk: NUMBER.act, assets.swf, and the files of its questions.
struct SampleActivity
{
    QString name; // of its folder
    int id = 0;
    QString specification;
    QString assetFile;                    // empty when there is none
    QList<model::ActivityData> questions; // by level, then by subtype

    // All activities in the folder and in those below it, by name. What cannot be read is left out, with a
    // word on standard error.
    static QList<SampleActivity> findIn(const QString& folder);
};

#pragma once

#include "SampleActivity.h"

#include <QImage>

// All questions of an activity, one in each row: live, answered right, answered wrong, its results page, and
// the steps of its support page.
QImage contactSheet(const SampleActivity& activity);

// One page as a picture: "live", "right", "wrong" or "results".
QImage pagePicture(const SampleActivity& activity, const model::ActivityData& question, const QString& form,
                   double scale = 1);

// The support page of a question, step by step; none where it has no support.
QList<QImage> supportPictures(const SampleActivity& activity, const model::ActivityData& question,
                              double scale = 1);

// The names of the four forms, in the order above.
const QStringList& pageForms();

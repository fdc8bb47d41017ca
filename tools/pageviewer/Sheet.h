#pragma once

#include "SampleActivity.h"

#include <QImage>

// All questions of an activity, one in each row: live, answered right, answered wrong, and its results page.
QImage contactSheet(const SampleActivity& activity);

// One page as a picture: "live", "right", "wrong" or "results".
QImage pagePicture(const SampleActivity& activity, const model::ActivityData& question, const QString& form,
                   double scale = 1);

// The names of the four forms, in the order above.
const QStringList& pageForms();

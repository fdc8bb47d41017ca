#pragma once

#include "model/page/ActivityData.h"
#include "model/page/ActivitySpec.h"
#include "platform/display/Tween.h"

namespace render {

// Answers are stored joined by commas, and some hold commas themselves. Of what was cut at every comma, puts
// together again what is on a button, until there are as many answers as the page takes.
QStringList wholeAnswers(const model::Activity& activity, const model::ActivityData& data,
                         const QStringList& cut);

// Puts the answers of a student back into a built page: into its answer boxes, onto its buttons, or with its
// drag buttons on the drop targets, which the returned tweens are to move there.
QList<display::Tween> showGivenAnswers(const model::Activity& activity, const QStringList& answers);

// Two other ways to put drag buttons onto drop targets: all at once without a move, and a single one that
// moves there by itself after a moment.
void placeAnswersOnTargets(const model::Activity& activity, const QStringList& answers);
void moveAnswerToTarget(const model::Button& button, const model::Button& target);

} // namespace render

#pragma once

#include "model/page/ActivitySpec.h"
#include "platform/display/Tween.h"

namespace render {

// Puts the answers of a student back into a built page: does the presses once more, those that are known or
// else those that the answers tell, and gives the answers to its answer boxes, buttons and widget, or lays
// its drag buttons on the drop targets, which the returned tweens are to move there.
QList<display::Tween> showGivenAnswers(const model::Activity& activity, const QStringList& answers,
                                       const std::optional<model::GivenAnswer>& known);

// Two other ways to put drag buttons onto drop targets: all at once without a move, and a single one that
// moves there by itself after a moment.
void placeAnswersOnTargets(const model::Activity& activity, const QStringList& answers);
void moveAnswerToTarget(const model::Button& button, const model::Button& target);

} // namespace render

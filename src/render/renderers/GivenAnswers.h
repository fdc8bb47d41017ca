#pragma once

#include "model/page/Activity.h"
#include "platform/display/Tween.h"

namespace render {

// Puts the answers of a student back into a built page: into its answer boxes, onto its buttons, or with its
// drag buttons on the drop targets, which the returned tweens are to move there.
QList<display::Tween> showGivenAnswers(const model::Activity& activity, const QStringList& answers);

} // namespace render

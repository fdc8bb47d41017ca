#pragma once

#include "model/page/ActivityData.h"
#include "model/page/ActivitySpec.h"

namespace render {

// Answers of an earlier sitting come back as one text: how many there are, and what the student pressed, has
// to be worked out.

// Answers are stored joined by commas, and some hold commas themselves. Of what was cut at every comma, puts
// together again what is on a button, until there are as many answers as the page takes.
QStringList wholeAnswers(const model::Activity& activity, const model::ActivityData& data,
                         const QStringList& cut);

// What surely was pressed on the built page: what gives just an answer, and before
// it what brings into sight what was answered. Where several things give the same answer, it is none of them:
// a wrong mark would be worse than a missing one. On a page that shows the answer its own way, nothing gives
// it.
std::vector<model::Press> pressesFor(const model::Activity& activity, const QStringList& answers);

} // namespace render

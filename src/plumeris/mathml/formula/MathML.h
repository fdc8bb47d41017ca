#pragma once

#include "plumeris/mathml/formula/Box.h"
#include "plumeris/mathml/formula/Document.h"
#include "plumeris/mathml/formula/Formula.h"

// The entry: from a MathML document to a formula that can be drawn.
namespace formula {

// Lays out a document, its root mostly a "math" element. A formula written in the other direction than the
// interface comes out mirrored, so that it reads as it should. What cannot be laid out is an error; show
// its plainText then.
Result<Formula> parse(const QString& mathml, bool uiLTR = true);

// The readable text of a document, also of one that is malformed.
QString plainText(const QString& mathml);

// Measures by the fonts that draw.
QSizeF measureRun(const QString& text, const text::Style& style);

// The laid-out boxes of a document, for parse, for those who want to see its inside, and for tests with
// a ruler of their own. Sets the direction in the setting.
Result<std::unique_ptr<Box>> layOut(const QString& mathml, Setting& setting);

} // namespace formula

#pragma once

#include <QString>

// Character entities such as "&alpha;", which stay in the text of a formula until a token is made of it.
namespace formula {

// The name on which the glyph table and the look-ups agree, for its aliases; any other text unchanged.
// Mapped once only: "&tilde;" is the accent "&Tilde;", while "&Tilde;" itself is the relation "&sim;".
QString replaceWithKnownCode(const QString& text);

// The characters of one reference, written with its "&" and ";", or an empty text.
QString getChar(const QString& reference);

// The text with its references replaced. Those that stand for nothing known stay as written.
QString replaceAllCode(const QString& text);

} // namespace formula

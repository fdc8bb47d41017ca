#pragma once

#include <QStringList>

// Character entities such as "&alpha;", which stay in the text of a formula until a token is made of it.
namespace formula {

// The name on which the glyph table and the look-ups agree, for its aliases; any other text unchanged.
// Mapped once only: "&tilde;" is the accent "&Tilde;", while "&Tilde;" itself is the relation "&sim;".
QString replaceWithKnownCode(const QString& text);

// The characters of one reference, written with its "&" and ";", or an empty text.
QString getChar(const QString& reference);

// The published characters of one reference as a reference by number, such as "&#x3B1;", and the first name
// published for such a reference, as "&alpha;". Empty when there is none.
QString getUnicode(const QString& reference);
QString getName(const QString& unicode);
inline bool isUnicode(const QString& text)
{
    return text.trimmed().startsWith("&#x");
}
// All published names, without "&" and ";", and their references by number, in the same order.
QStringList getAllCodes();
QStringList getAllUnicodes();

// The text with its references replaced. Those that stand for nothing known stay as written.
QString replaceAllCode(const QString& text);

} // namespace formula

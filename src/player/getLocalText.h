#pragma once

#include <QStringList>

namespace player {

// A text of the player by its key: the label of a key, a sentence for the student. Numbers are spelt digit by
// digit, in the digits of the locale; a key without a text is its own text.
QString getLocalText(const QString& key, const QStringList& parameters = {});

} // namespace player

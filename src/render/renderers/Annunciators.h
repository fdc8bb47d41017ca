#pragma once

#include "model/page/Activity.h"

#include <QHash>
#include <QMultiHash>

namespace render {

// The items of a page that tell how an answer was: marked "correct", "incorrect" or "answer" in the activity
// file, mostly hidden until the answer is marked.
class Annunciators
{
public:
    // Enters the item when the parameter is one of the three; false when it is another.
    bool take(model::DisplayItem& item, const QString& parameter, const QString& written,
              const model::Value& worth);
    void clear() { *this = {}; }

    // What a score shows, in this order. The answers are those that were marked; the local ones are the right
    // ones.
    QList<model::DisplayItem*> shownFor(const model::Score& score, const QStringList& answers,
                                        const QStringList& answersLocal) const;

private:
    using Items = QList<model::DisplayItem*>;

    QHash<int, Items> m_correct;
    QHash<int, Items> m_incorrect;
    QHash<QString, Items> m_answers; // as they are written
    QHash<QString, Items> m_worths;  // count where no item has the right answer itself
};

} // namespace render

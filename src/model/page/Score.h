#pragma once

#include <QMap>
#include <QStringList>

namespace model {

// The outcome of one check of a complete answer. Positions count from 0.
struct Score
{
    QMap<int, QString> userAnswers;
    QList<int> wrongAnswers;

    bool correct() const { return wrongAnswers.isEmpty(); }
    // The answers from position 0 up to the first gap.
    QStringList answersInOrder() const;
    // The same, joined by commas.
    QString userAnswersAsString() const { return answersInOrder().join(QLatin1Char(',')); }
};

} // namespace model

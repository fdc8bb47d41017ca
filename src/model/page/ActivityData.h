#pragma once

#include "platform/values/Result.h"

#include <QStringList>

namespace model {

// The data of one question, as its question file gives it.
struct ActivityData
{
    int activityID = 0;
    QString guid;
    QString questionHash;
    int level = 1;
    int select = 0;
    int subtype = 1;
    int supportSteps = 0;
    QString answerHashEnglish;
    QString answerHashLocal;
    QString questionSoundFile, answerSoundFile, visualSoundFile;
    QStringList questions;
    QStringList answersEnglish;
    QStringList answersLocal; // marking may replace them with the parts of the answer hash
    QStringList data;
    QStringList text;
    QStringList speech;

    static Result<ActivityData> fromXml(const QByteArray& questionFile);

    // Puts the answers of the file back; done before every parse.
    void restoreAnswersLocal() { answersLocal = m_answersAsRead; }

private:
    void take(const QString& element, const QString& value);

    QStringList m_answersAsRead;
};

} // namespace model

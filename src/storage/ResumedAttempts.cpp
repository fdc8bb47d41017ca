// How an attempt goes on that the service knows too.

#include "platform/amf/Record.h"
#include "storage/OfflineMobileDataService.h"
#include "storage/Schema.h"
#include "storage/Statements.h"

namespace storage {

using Statement = OfflineDataBase::Statement;

QList<SavedAnswers> OfflineMobileDataService::resumeActivity(const Attempt& activity,
                                                             const QList<SavedAnswers>& served)
{
    return resume(activityTables(), activity, served, {});
}

QList<SavedAnswers> OfflineMobileDataService::resumeTest(const Attempt& test,
                                                         const QList<SavedAnswers>& served,
                                                         const TestSize& size)
{
    return resume(testTables(), test, served, columnsOf(size));
}

bool isCorrect(const QVariant& saved)
{
    return amf::toText(amf::member(saved, "IsCorrect")).compare("true", Qt::CaseInsensitive) == 0;
}

// Two attempts can hold the same questions, and then tell themselves apart by the marks. The service writes
// the ids of questions with or without hyphens.
static QString answerKey(int activityId, const QVariant& saved)
{
    const QString question = amf::toText(amf::member(saved, "ID")).remove('-').toLower();
    return QString("%1 %2 %3").arg(activityId).arg(question).arg(isCorrect(saved));
}

static bool isMark(const QString& piece)
{
    const QString text = piece.toLower();
    return text == u"true" || text == u"false";
}

// The first piece is an answer, also where that is "True". Several such pieces in a row are answers as well,
// but for the last.
static QString withoutMark(const QString& kept)
{
    const QStringList pieces = kept.split(',');
    const auto first = std::find_if(pieces.begin() + 1, pieces.end(), isMark);
    const auto behind = std::find_if_not(first, pieces.end(), isMark);
    return first == pieces.end() ? kept : QStringList(pieces.begin(), behind - 1).join(',');
}

// The service may keep an answer with a mark behind it, which can look like a part of the answer. The store
// knows better, where one of its rows is meant.
static QVariant asGiven(const QVariant& served, const QVariantList& rows)
{
    const QString kept = amf::toText(amf::member(served, "Answer"));
    const auto row = std::ranges::find_if(rows, [&](const QVariant& saved) {
        const QString given = amf::toText(amf::member(saved, "Answer"));
        return answerKey(0, saved) == answerKey(0, served) &&
               (kept == given || (kept.startsWith(given + ',') && isMark(kept.mid(given.size() + 1))));
    });
    if (row != rows.end())
        return *row;
    return QVariantMap{
        {"ID", amf::member(served, "ID")}, {"Answer", withoutMark(kept)}, {"IsCorrect", isCorrect(served)}};
}

// The rows that hold these answers, which the service has, numbered and scored from the first one on.
static QList<QVariantMap> rowsOf(const QList<SavedAnswers>& answers)
{
    QList<QVariantMap> rows;
    int score = 0;
    for (const SavedAnswers& part : answers) {
        for (const QVariant& saved : part.answers) {
            score += isCorrect(saved);
            const Answer answer{score, amf::toText(amf::member(saved, "Answer")), isCorrect(saved),
                                amf::toText(amf::member(saved, "ID")), int(rows.size()) + 1};
            rows << joined(columnsOf(answer), {{"ActivityID", part.activityId}, {"Synced", true}});
        }
    }
    return rows;
}

struct StoredAttempt
{
    int classroomId;
    int number; // 0 while it is in progress
    QStringList answers;
};

static QList<StoredAttempt> attemptsAt(OfflineDataBase& database, const WorkTables& tables,
                                       const QVariantMap& work)
{
    QList<StoredAttempt> attempts;
    const auto addAnswer = [&](const QSqlQuery& row) {
        const int classroomId = row.value("ClassroomID").toInt();
        const int number = row.value("Attempts").toInt();
        if (attempts.isEmpty() || attempts.last().classroomId != classroomId ||
            attempts.last().number != number)
            attempts.append({classroomId, number, {}});
        attempts.last().answers << answerKey(row.value("ActivityID").toInt(),
                                             OfflineMobileDataService::savedAnswer(row));
    };
    database.read(
        {"SELECT * FROM " + tables.answers + matching(work) + " ORDER BY ClassroomID, Attempts", work},
        addAnswer);
    return attempts;
}

static bool holds(QStringList answers, const QStringList& others)
{
    return std::ranges::all_of(others, [&](const QString& key) { return answers.removeOne(key); });
}

// The attempt in progress that the service has, if it stands here in any class. Each may be ahead of the
// other, but what the service has of an attempt that is over is never the beginning of the next.
static const StoredAttempt* attemptServed(const QList<StoredAttempt>& attempts, const QStringList& served,
                                          bool isOver, int classroomId)
{
    const auto common = [&](const StoredAttempt& one) {
        const bool isSame =
            one.number == 0 && (holds(one.answers, served) || (!isOver && holds(served, one.answers)));
        return isSame ? std::min(one.answers.size(), served.size()) : 0;
    };
    // Where several may be meant, the one of this class is left as it is, and of the others the shortest is
    // nearest.
    const auto likeness = [&](const StoredAttempt& one) {
        return std::tuple(common(one), one.classroomId != classroomId, -one.answers.size());
    };
    const auto best = std::ranges::max_element(attempts, {}, likeness);
    return best != attempts.end() && common(*best) > 0 ? &*best : nullptr;
}

// The service keeps one attempt for all classes. When it stands in another class here, it moves to this one,
// unless another is in progress here. Tells whether to go on with the answers here and not with those served.
bool OfflineMobileDataService::moveToThisClass(const WorkTables& tables, const Attempt& attempt,
                                               const QStringList& served, int questions)
{
    const QList<StoredAttempt> attempts =
        attemptsAt(m_database, tables, inAllClasses(place(tables, attempt)));
    // The last answer of a test is submitted after its completion, so the service may go on holding them all.
    const bool isOver = (questions > 0 && served.size() >= questions) ||
                        std::ranges::any_of(attempts, [&](const StoredAttempt& completed) {
                            return completed.number > 0 && holds(completed.answers, served);
                        });
    const StoredAttempt* same = attemptServed(attempts, served, isOver, attempt.classroomId);
    if (!same || same->classroomId == attempt.classroomId)
        return isOver;
    const bool hasOwn = std::ranges::any_of(attempts, [&](const StoredAttempt& own) {
        return own.number == 0 && own.classroomId == attempt.classroomId;
    });
    if (hasOwn)
        return true;
    const Columns there = inProgress(place(tables, {attempt.courseId, attempt.workId, same->classroomId}));
    m_database.write({{"UPDATE " + tables.answers + " SET ClassroomID = :here" + matching(there),
                       joined(there, {{"here", attempt.classroomId}})}});
    return isOver;
}

QList<SavedAnswers> OfflineMobileDataService::resume(const WorkTables& tables, const Attempt& attempt,
                                                     const QList<SavedAnswers>& served,
                                                     const Columns& testSize)
{
    // A completion that still waits may have reached the service, and cost it the answers given since.
    const Columns work = inAllClasses(place(tables, attempt));
    m_database.write({{releaseNextAttempts(tables, matching(work)), work}});
    QStringList known;
    QList<SavedAnswers> stored;
    for (const SavedAnswers& part : served) {
        stored << SavedAnswers{part.activityId, {}};
        for (const QVariant& answer : part.answers)
            known << answerKey(part.activityId, answer);
    }
    const bool hasAnother = !known.isEmpty() && moveToThisClass(tables, attempt, known,
                                                                testSize.value("TotalNoOfQuestions").toInt());
    bool lacksAnswers = false;
    const auto done = read(tables, attempt, [&](const QSqlQuery& row) {
        const int activityId = row.value("ActivityID").toInt();
        const QVariant answer = savedAnswer(row);
        const auto part = std::ranges::find(stored, activityId, &SavedAnswers::activityId);
        if (part != stored.end())
            part->answers << answer;
        const bool isKnown = known.removeOne(answerKey(activityId, answer));
        lacksAnswers |= !isKnown && !row.value("Synced").toBool();
    });
    QList<SavedAnswers> answers = served;
    for (qsizetype part = 0; part < answers.size(); ++part) {
        for (QVariant& answer : answers[part].answers)
            answer = asGiven(answer, stored[part].answers);
    }
    if (!done)
        return answers;
    if (lacksAnswers || hasAnother)
        return stored;

    const Columns here = place(tables, attempt);
    QList<Statement> statements{deleteFrom(tables.answers, inProgress(here))};
    for (const Columns& row : rowsOf(answers))
        statements << insertInto(tables.answers, joined(joined(row, here), testSize));
    m_database.write(statements);
    return answers;
}

} // namespace storage

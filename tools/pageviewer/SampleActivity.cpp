/*
 * Collects activities from a folder tree: each .act file found by findIn() goes through read(),
 * which adds a title, an asset file and the parsed questions. Files that fail are reported on
 * standard error, and an activity left without questions is dropped.
 */
#include "SampleActivity.h"

#include <QDirIterator>
#include <QRegularExpression>
#include <QTextStream>

static QByteArray contentOf(const QString& path)
{
    QFile file(path);
    // The reading goes on after a failure and yields empty content, which callers have to cope
    // with.
    if (!file.open(QIODevice::ReadOnly))
        QTextStream(stderr) << path << ": " << file.errorString() << "\n";
    return file.readAll();
}

static QStringList filesIn(const QString& folder, const QString& pattern)
{
    QStringList paths;
    for (QDirIterator files(folder, {pattern}, QDir::Files, QDirIterator::Subdirectories); files.hasNext();)
        paths.append(files.next());
    // The iterator promises no order; sorting makes the choice of the first .swf repeatable.
    paths.sort();
    return paths;
}

// Files named by a number begin with a comment whose first sentence is the title; of others, "slow-clocks"
// reads "Slow clocks".
static QString titleOf(const SampleActivity& activity, QString fileName)
{
    static const QRegularExpression title("^// ([^.\n]+)\\.");
    const auto match = title.match(activity.specification);
    // The id is 0 for a file name that is no number, and then the comment is not used as title.
    if (activity.id && match.hasMatch())
        return match.captured(1);
    fileName.replace('-', ' ').replace('_', ' ');
    return fileName.left(1).toUpper() + fileName.mid(1);
}

static SampleActivity read(const QFileInfo& specification)
{
    const QString folder = specification.path();
    SampleActivity activity;
    activity.id = specification.baseName().toInt();
    activity.specification = QString::fromUtf8(contentOf(specification.filePath()));
    activity.name = titleOf(activity, specification.baseName());
    activity.assetFile = filesIn(folder, "*.swf").value(0);
    QStringList questions = filesIn(folder, "*.QuestionXML.xml");
    // Without files of the first pattern, those beginning with the specification's name are taken.
    if (questions.isEmpty())
        questions = filesIn(folder, specification.completeBaseName() + "*.xml");
    for (const QString& path : questions) {
        const auto data = model::ActivityData::fromXml(contentOf(path));
        if (data)
            activity.questions.append(*data);
        else
            QTextStream(stderr) << path << ": " << data.error().message << "\n";
    }
    // Stable, so questions of equal level and subtype stay in the order of their paths.
    std::ranges::stable_sort(activity.questions, {}, [](const model::ActivityData& question) {
        return std::pair(question.level, question.subtype);
    });
    return activity;
}

QList<SampleActivity> SampleActivity::findIn(const QString& folder)
{
    QList<SampleActivity> activities;
    for (const QString& path : filesIn(folder, "*.act")) {
        const SampleActivity activity = read(QFileInfo(path));
        if (!activity.questions.isEmpty())
            activities.append(activity);
    }
    std::ranges::sort(activities, {}, &SampleActivity::name);
    return activities;
}

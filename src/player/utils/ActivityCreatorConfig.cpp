/*
 * Reads the two folder settings of an author: read() fetches the text of the file, and fromText()
 * takes it apart line by line.
 */
#include "player/utils/ActivityCreatorConfig.h"

#include "app/util/Annunciator.h"
#include "platform/files/Files.h"

#include <QRegularExpression>
#include <QStandardPaths>

namespace player {

ActivityCreatorConfig ActivityCreatorConfig::fromText(const QString& text)
{
    // "AMLActivitiesFolder: /a/b" captures "AML" and "/a/b".
    static const QRegularExpression setting("(HTML|AML)ActivitiesFolder:\\s*(.*)");
    ActivityCreatorConfig config;
    for (const QString& entry : text.split('\n')) {
        // Trimming also takes off the carriage return of a Windows line end. A setting given twice
        // keeps its last value.
        const QString line = entry.trimmed();
        if (line.isEmpty() || line.startsWith("//"))
            continue;
        const auto match = setting.match(line);
        if (!match.hasMatch())
            app::Annunciator::instance().annunciate("Invalid ActivityCreator configuration line ... " + line);
        else if (match.captured(1) == u"HTML")
            config.htmlActivitiesFolder = match.captured(2);
        else
            config.amlActivitiesFolder = match.captured(2);
    }
    return config;
}

ActivityCreatorConfig ActivityCreatorConfig::read(const app::MainConfigModel& config)
{
    const QString documents = QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation);
    if (const auto file = files::readFile(documents + "/activityCreator.config"))
        return fromText(QString::fromUtf8(*file));
    // Reached only when the file cannot be read; a file that names no folder leaves both empty.
    return {.amlActivitiesFolder = config.testSettings.isTestMode ? config.fileSystemRootPath() : QString()};
}

} // namespace player

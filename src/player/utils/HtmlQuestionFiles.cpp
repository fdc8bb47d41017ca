/*
 * Prepares a package folder so that its page shows one question. writeHtmlQuestion() reads the
 * template index.html, clears away old pages and writes three files: the script from
 * questionConfig(), the version numbers, and the page from indexPage(). Texts that come from
 * outside the code enter the script through scriptLiteral().
 */
#include "player/utils/HtmlQuestionFiles.h"

#include "platform/files/Files.h"

#include <QDir>
#include <QRegularExpression>

namespace player {

QString scriptLiteral(const QString& text)
{
    // The order matters: the backslash comes first, or the backslashes added by the later escapes
    // would be doubled. So it's becomes 'it\'s'. The last entry keeps an answer containing
    // "</script>" from ending the script element.
    static const std::pair<QString, QString> escapes[] = {{"\\", "\\\\"},
                                                          {"'", "\\'"},
                                                          {"\n", "\\n"},
                                                          {"\r", "\\r"},
                                                          {QChar(0x2028), "\\u2028"},
                                                          {QChar(0x2029), "\\u2029"},
                                                          {"</", "<\\/"}};
    QString escaped = text;
    for (const auto& [character, escape] : escapes)
        escaped.replace(character, escape);
    return "'" + escaped + "'";
}

QString questionConfig(const HtmlQuestion& question)
{
    static const QRegularExpression punctuation("[-{}]");
    QStringList literals;
    for (const QString& answer : question.answers)
        literals << scriptLiteral(answer);
    // The page gets null for no answers, a bare literal for one, and an array for more, as ['a',
    // 'b'].
    const QString answers = literals.isEmpty()     ? " null"
                            : literals.size() == 1 ? literals[0]
                                                   : "[" + literals.join(", ") + "]";
    return QStringList{"questionConfig = {",
                       "  activity:  '" + QString::number(question.activityId) + "',",
                       QString("  isOffline: '") + (question.isOffline ? "true" : "false") + "',",
                       "  guid:      " + scriptLiteral(QString(question.guid).remove(punctuation)) + ",",
                       "  locale:    " + scriptLiteral(question.locale) + ",",
                       "  answers: " + answers,
                       "};"}
        .join('\n');
}

QString indexPage(const QString& indexTemplate, const app::HtmlFrameworkVersion& version,
                  const QString& identifier)
{
    // Takes one reference a line, and only in lines that begin with a space. With common version 7
    // and identifier 42, "../common/js/a.js" becomes "../common/7/js/a.js?disableCache=42".
    static const QRegularExpression reference(R"x(^( .*?=".*?/)(common|vendor)(/.*?)(".*)$)x");
    QStringList lines = indexTemplate.split('\n');
    for (QString& line : lines) {
        // Must come before the match: otherwise "common/js/vendor" would be taken for a common
        // path and get the wrong version number.
        if (const qsizetype start = line.indexOf("common/js/vendor"); start >= 0)
            line.replace(start, qstrlen("common/js/vendor"), "vendor");
        const auto match = reference.match(line);
        if (!match.hasMatch())
            continue;
        const bool isCommon = match.captured(2) == u"common";
        // A mathjax path gets its version but no query.
        const bool isMathjax = match.captured(3).contains("mathjax");
        line = match.captured(1) + match.captured(2) + '/' +
               QString::number(isCommon ? version.common : version.vendor) + match.captured(3) +
               (isMathjax ? QString() : "?disableCache=" + identifier) + match.captured(4);
    }
    return lines.join('\n');
}

Result<QString> writeHtmlQuestion(const QString& packageFolder, const HtmlQuestion& question,
                                  const QString& identifier)
{
    const QString folder = packageFolder + "/html/";
    // Read before anything is removed, so a folder without a template is left as it was.
    const auto indexTemplate = files::readFile(folder + "index.html");
    if (!indexTemplate)
        return tl::unexpected(indexTemplate.error());
    // The hyphen in the pattern spares the template index.html itself.
    for (const QString& old : QDir(folder).entryList({"index-*.html"}, QDir::Files))
        QFile::remove(folder + old);
    const QString page = folder + "index-" + identifier + ".html";
    const QString versions = QString("var vendorVersion = \"%1\";\nvar commonVersion = \"%2\";\n")
                                 .arg(question.version.vendor)
                                 .arg(question.version.common);
    const std::pair<QString, QString> written[] = {
        {folder + "js/question.js", questionConfig(question)},
        {folder + "version.js", versions},
        {page, indexPage(QString::fromUtf8(*indexTemplate), question.version, identifier)}};
    files::makeFolder(folder + "js");
    // The page is written last, after the files it reads. The first failure ends the loop, and
    // files written before it stay.
    for (const auto& [path, content] : written) {
        if (const auto done = files::writeFile(path, content.toUtf8()); !done)
            return tl::unexpected(done.error());
    }
    return page;
}

} // namespace player

#pragma once

#include "app/models/HtmlFrameworkVersion.h"
#include "platform/values/Result.h"

#include <QStringList>

// What the page of an HTML activity reads from its package folder: which question to show, and where the
// shared framework lies.
namespace player {

struct HtmlQuestion
{
    int activityId = 0;
    QString guid;
    QString locale;
    bool isOffline = false;
    QStringList answers = {}; // to be shown in the page
    app::HtmlFrameworkVersion version = {};
};

// A text as a literal of the page's script; it also stands safely within a page.
QString scriptLiteral(const QString& text);
QString questionConfig(const HtmlQuestion& question);
// The page with the references to the framework led to its versions. The identifier keeps the engine from
// showing an older file of the same name.
QString indexPage(const QString& indexTemplate, const app::HtmlFrameworkVersion& version,
                  const QString& identifier);

// Writes the files of one question, and removes the page of the one before. Gives the path of the page.
Result<QString> writeHtmlQuestion(const QString& packageFolder, const HtmlQuestion& question,
                                  const QString& identifier);

} // namespace player

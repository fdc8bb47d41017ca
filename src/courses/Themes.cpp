/*
 * Reads the list of themes line by line with two patterns, one for colours and one for skins.
 * Skins are kept by id for looking up names, and also in the primary and secondary lists according
 * to their level.
 */
#include "courses/Themes.h"

#include "platform/values/Trace.h"

#include <QRegularExpression>
#include <QStringList>

namespace courses {

// The list has one element a line, and is no document.
Themes::Themes(const QString& list)
{
    // Only the leading hex digits of a colour are captured; without any, toInt() gives 0. The
    // attributes have to come in this order.
    static const QRegularExpression colourLine(
        R"re(<colour id="(\d+)".*? interface="([0-9A-Fa-f]*).*?" contrast="([0-9A-Fa-f]*).*?")re");
    static const QRegularExpression skinLine(R"re(<skin id="(\d+)".*? level="(.*?)" name="(.*?)")re");
    int number = 0;
    for (const QString& line : list.split('\n')) {
        ++number;
        if (const auto colour = colourLine.match(line); colour.hasMatch()) {
            colours[colour.captured(1).toInt()] = {colour.captured(2).toInt(nullptr, 16),
                                                   colour.captured(3).toInt(nullptr, 16)};
            continue;
        }
        const auto match = skinLine.match(line);
        if (!match.hasMatch())
            continue;
        const Skin skin{match.captured(1).toInt(), match.captured(3)};
        const QString level = match.captured(2);
        // A repeated id replaces the entry in the map, but is added to the lists once more.
        skins[skin.id] = skin;
        // Level "all" enters both lists. An unknown level enters neither and is logged, yet the
        // skin can still be found by its id.
        if (level == u"primary" || level == u"all")
            primarySkins.append(skin);
        if (level == u"secondary" || level == u"all")
            secondarySkins.append(skin);
        if (level != u"primary" && level != u"secondary" && level != u"all")
            values::Trace::log("Themes constructor() - unknown level name ", values::Trace::quoted(level),
                               " on line ", number, " of the XML ...\n   ", line);
    }
}

} // namespace courses

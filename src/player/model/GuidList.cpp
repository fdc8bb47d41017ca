/*
 * Holds the questions of a package by level and draws them at random, without repeats until a
 * level is used up. A Level keeps its list in two parts: the first m_unused entries are still to
 * be drawn, and the ones behind them are done. GuidList fills the levels from the text of the
 * file, storing guids without hyphens.
 */
#include "player/model/GuidList.h"

#include "app/util/RandomNumberGenerator.h"

#include <QRegularExpression>

namespace player {

void Level::addGuid(const QString& guid, int type)
{
    // New entries go to the end, behind the drawn ones, so the list must be filled before the
    // first draw for the two parts to stay right.
    m_guids.append({guid, type});
    ++m_unused;
}

bool Level::contains(const QString& guid) const
{
    return std::ranges::find(m_guids, guid, &GuidDetails::guid) != m_guids.end();
}

std::optional<QString> Level::randomGuid()
{
    if (m_guids.isEmpty())
        return std::nullopt;
    // When all are drawn a new round begins over the whole list, so the last guid of one round may
    // come up first in the next.
    if (m_unused == 0)
        m_unused = size();
    const int drawn = app::RandomNumberGenerator::integer(0, m_unused - 1);
    // With A B C D undrawn and 1 drawn, B and D change places, m_unused falls to 3, and the entry
    // at 3, now B, is returned.
    m_guids.swapItemsAt(drawn, --m_unused);
    return m_guids[m_unused].guid;
}

void Level::setDrawn(const QString& guid)
{
    // Only the undrawn part is searched, so a guid that is not in it leaves the level as it was.
    for (int i = 0; i < m_unused; ++i) {
        if (m_guids[i].guid == guid)
            return m_guids.swapItemsAt(i, --m_unused);
    }
}

void Level::leaveOut(const QString& guid)
{
    const auto isIt = [&](const GuidDetails& details) { return details.guid == guid; };
    // The undrawn copies are counted before removeIf() shifts the list. With A B C D, three of
    // them undrawn, leaving out B lowers m_unused to 2, which covers A and C.
    m_unused -= int(std::count_if(m_guids.begin(), m_guids.begin() + m_unused, isIt));
    m_guids.removeIf(isIt);
}

std::optional<QString> Level::randomGuidExcluding(const QString& guid)
{
    const auto isOther = [&](const GuidDetails& details) { return details.guid != guid; };
    // Without another guid the loop below would never end. A draw that hits the excluded guid
    // still counts as drawn, and the loop goes on to the next.
    if (std::ranges::none_of(m_guids, isOther))
        return std::nullopt;
    std::optional<QString> drawn;
    do
        drawn = randomGuid();
    while (drawn == guid);
    return drawn;
}

int Level::maxType() const
{
    // An empty level gives -1.
    int highest = -1;
    for (const GuidDetails& details : m_guids)
        highest = std::max(highest, details.type);
    return highest;
}

QList<GuidDetails> Level::guidsOfType(int type) const
{
    QList<GuidDetails> found;
    std::ranges::copy_if(m_guids, std::back_inserter(found),
                         [&](const GuidDetails& details) { return details.type == type; });
    return found;
}

// The file is read line by line; lines of another form are passed over.
GuidList::GuidList(const QString& file)
{
    static const QRegularExpression lineEnds("[\r\n]+");
    static const QRegularExpression question(
        R"x(<question questionid="(.*?)" level="([0-9])" type="([0-9]+)")x");
    for (const QString& line : file.split(lineEnds, Qt::SkipEmptyParts)) {
        const auto match = question.match(line);
        const size_t level = match.captured(2).toUInt();
        // A line without a match would read as level 0 with an empty guid, so hasMatch() is needed
        // beside the range check.
        if (match.hasMatch() && level < levels.size())
            levels[level].addGuid(match.captured(1).remove('-'), match.captured(3).toInt());
    }
}

bool GuidList::contains(const QString& guid) const
{
    return std::ranges::any_of(levels, [&](const Level& level) { return level.contains(guid); });
}

void GuidList::setDrawn(QString guid)
{
    guid.remove('-');
    for (Level& level : levels)
        level.setDrawn(guid);
}

void GuidList::leaveOut(const QString& guid)
{
    for (Level& level : levels)
        level.leaveOut(guid);
}

std::optional<QString> GuidList::randomGuid(int level)
{
    // The other levels stand in when the wanted one has no questions. It may be tried twice, which
    // changes nothing, since an empty level stays empty.
    for (const int candidate : {level, 1, 2, 3}) {
        if (const auto guid = levels.at(candidate).randomGuid())
            return guid;
    }
    return std::nullopt;
}

} // namespace player

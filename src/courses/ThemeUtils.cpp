/*
 * Works out the theme's name from an id and a list, which may arrive in either order, and the
 * status of the sky from an hour and a setting. The status stays in the object, where
 * themePrefix() turns it into the start of a file name.
 */
#include "courses/ThemeUtils.h"

#include <QRegularExpression>
#include <QStringList>

namespace courses {

QString ThemeUtils::setThemeID(int id)
{
    m_themeId = id;
    return updateThemeInfo();
}

QString ThemeUtils::updateThemeInfo(const QString& themeList)
{
    if (!themeList.isNull())
        m_themes = Themes(themeList);
    return m_themes.getThemeNameByID(m_themeId);
}

static bool holds(const QRegularExpressionMatch& range, int hour)
{
    const int from = range.captured(3).toInt();
    const int to = range.captured(4).toInt();
    const bool isAfter = range.captured(2) == u"[" ? hour >= from : hour > from;
    const bool isBefore = range.captured(5) == u"]" ? hour <= to : hour < to;
    // For "night=[20,5)" 20 >= 5, so either bound is enough: hour 2 is below 5 and belongs to it,
    // hour 12 meets neither. Equal bounds such as [5,5) cover the whole day.
    const bool goesPastMidnight = from >= to;
    return goesPastMidnight ? isAfter || isBefore : isAfter && isBefore;
}

QString ThemeUtils::calculateTimeStatus(const QString& setting, int hour)
{
    static const QRegularExpression range(R"re(^(.*?)=([[(])(\d+),(\d+)([])]))re");
    if (setting.isEmpty())
        m_status.clear();
    const QStringList entries = setting.split('|', Qt::SkipEmptyParts);
    // There is no break, so where ranges overlap the last one that holds the hour wins.
    for (const QString& entry : entries) {
        if (const auto match = range.match(entry); match.hasMatch() && holds(match, hour))
            m_status = match.captured(1);
    }
    // Only a status never set falls back to the first entry; otherwise an hour outside all ranges
    // keeps the status from before. An entry without a range is taken whole as the name.
    if (m_status.isNull() && !entries.isEmpty()) {
        const auto match = range.match(entries.first());
        m_status = match.hasMatch() ? match.captured(1) : entries.first();
    }
    return m_status;
}

QString ThemeUtils::themePrefix() const
{
    // "morning" gives "noon_" and "evening" gives "night_"; any other status is used as it stands,
    // and none gives no prefix.
    static const QMap<QString, QString> pictures{{"morning", "noon"}, {"evening", "night"}};
    return m_status.isEmpty() ? QString() : pictures.value(m_status, m_status) + '_';
}

} // namespace courses

#pragma once

#include "courses/Themes.h"

namespace courses {

// The names of the pictures behind the student area: the sky by the time of day, and the student's theme.
class ThemeUtils
{
public:
    static inline const QString PNG = QStringLiteral(".png");

    // Both give the name of the theme chosen last, as far as it is known.
    QString setThemeID(int id);
    QString updateThemeInfo(const QString& themeList = {});
    int themeID() const { return m_themeId; }

    // Chooses the status for an hour from ranges such as "morning=[5,11)|night=[20,5)", whose brackets tell
    // whether the bounds belong to them. Null without a setting.
    QString calculateTimeStatus(const QString& setting, int hour);
    QString bgStatus() const { return m_status; }
    // What the file names of themes begin with: there are pictures for the day and for the night.
    QString themePrefix() const;

private:
    int m_themeId = 0;
    Themes m_themes;
    QString m_status;
};

} // namespace courses

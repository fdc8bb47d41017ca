#pragma once

#include <QList>
#include <QMap>
#include <QString>

namespace courses {

// The list of themes that students can choose from, as the service keeps it.
struct Themes
{
    struct Skin
    {
        int id = 0;
        QString name; // as in the names of its pictures
    };
    struct Colours
    {
        int interfaceColour;
        int contrastColour;
    };

    Themes() = default;
    // Lines that tell neither a skin nor colours are left out.
    explicit Themes(const QString& list);

    // Null for an unknown theme.
    QString getThemeNameByID(int id) const { return id > 0 ? skins.value(id).name : QString(); }

    QMap<int, Skin> skins;
    QList<Skin> primarySkins; // for the younger students
    QList<Skin> secondarySkins;
    QMap<int, Colours> colours;
};

} // namespace courses

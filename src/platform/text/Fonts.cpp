/*
 * Maps the family names that styles ask for to fixed ones; font() sends each request through
 * family() before it builds the QFont.
 */
#include "platform/text/Fonts.h"

#include <QHash>

namespace text {

QString family(const QString& asked)
{
    static const QString sans = QStringLiteral("Liberation Sans");
    static const QString serif = QStringLiteral("Liberation Serif");
    static const QString mono = QStringLiteral("Liberation Mono");
    static const QHash<QString, QString> standIns{
        {"", sans},
        {"arial", sans},
        {"helvetica", sans},
        {"verdana", sans},
        {"_sans", sans},
        {"sans-serif", sans},
        {"times new roman", serif},
        {"times", serif},
        {"_serif", serif},
        {"serif", serif},
        {"courier new", mono},
        {"courier", mono},
        {"_typewriter", mono},
        {"monospace", mono},
    };
    // The keys are lower case, so " Arial " is trimmed and lowered to find Liberation Sans. A
    // family that is not listed comes back exactly as asked.
    return standIns.value(asked.trimmed().toLower(), asked);
}

QFont font(const QString& asked, int pixelSize, bool bold, bool italic)
{
    // Signs that the family lacks come from one that has most of them, in a weight that suits.
    QFont font(QStringList{family(asked), QStringLiteral("DejaVu Sans")});
    // Qt takes no pixel size of 0 or less, so these become 1.
    font.setPixelSize(qMax(1, pixelSize));
    font.setBold(bold);
    font.setItalic(italic);
    return font;
}

} // namespace text

#pragma once

#include "platform/movie/Movie.h"

namespace movie {

struct TextStyle
{
    QString family; // empty: the field's own font
    double size = 12;
    QRgb color = 0xff000000;
    bool bold = false;
    bool italic = false;
    bool underlined = false;
};

struct StyledText
{
    QString text;
    TextStyle style;
};

struct Paragraph
{
    Qt::AlignmentFlag alignment = Qt::AlignLeft;
    QList<StyledText> texts;
};

// The field's text, plain or in the few HTML tags that such fields know, in the styles it is to be shown in.
// Bold and italic are those of the field's font; in HTML only the tags count.
QList<Paragraph> paragraphsOf(const TextField& field, bool bold, bool italic);

} // namespace movie

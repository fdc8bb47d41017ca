/*
 * Breaks the text of a field into measured lines. linesOf takes the paragraphs of the field, cuts
 * their texts into words and blanks, and builds a TextPiece from each, which picks its font and
 * measures itself at once. Those widths decide where a line wraps, and justify spreads what room
 * is left. Drawing comes later and relies on the stored measures, so a piece keeps its glyph paths
 * or its text run along with them.
 */
#include "platform/movie/TextLine.h"

#include <QPainter>
#include <algorithm>
#include <functional>

namespace movie {

namespace {

// Files keep the advances of a font only if its glyphs are meant for text fields.
bool canSetText(const Font& font)
{
    return !font.glyphOfCharacter.isEmpty() &&
           std::any_of(font.glyphs.begin(), font.glyphs.end(),
                       [](const Glyph& glyph) { return glyph.advance != 0; });
}

// Tries the field's own font first, then takes the first in the movie that fits. A style without a
// family means the family of the field's font; if there is no such font either, nothing fits and
// the result is null.
const Font* embeddedFont(const TextStyle& style, const Movie& movie, int fieldFont)
{
    const Font* own = movie.find<Font>(fieldFont);
    const auto fits = [&](const Font& font) {
        const bool sameFamily =
            style.family.isEmpty() ? own && font.name == own->name : font.name == style.family;
        return sameFamily && font.bold == style.bold && font.italic == style.italic && canSetText(font);
    };
    if (own && fits(*own))
        return own;
    for (const Character& character : movie.characters) {
        const auto* font = std::get_if<Font>(&character);
        if (font && fits(*font))
            return font;
    }
    return nullptr;
}

QString systemFamily(const TextStyle& style, const Font* own)
{
    static const QHash<QString, QString> general{
        {"_sans", "Arial"}, {"_serif", "Times New Roman"}, {"_typewriter", "Courier New"}};
    // The three general names are replaced; another name is its own default in the lookup and
    // comes back as it is.
    const QString asked = style.family.isEmpty() && own ? own->name : style.family;
    return general.value(asked, asked);
}

bool hasAll(const Font& font, const QString& text)
{
    return std::all_of(text.begin(), text.end(),
                       [&](QChar letter) { return font.glyphOfCharacter.contains(letter.unicode()); });
}

// A symbol name goes before the number; the number is also the fallback for a name the movie does
// not list.
int fontNumber(const TextField& field, const Movie& movie)
{
    return field.fontSymbol.isEmpty() ? field.font : movie.symbols.value(field.fontSymbol, field.font);
}

// Words and the blanks between them.
QStringList pieces(const QString& text)
{
    // Neighbouring letters stay together while both are blanks or both are not: "to  be" gives
    // "to", two blanks and "be". No piece is empty, which back() relies on.
    QStringList found;
    for (const QChar letter : text) {
        const bool continues = !found.isEmpty() && found.last().back().isSpace() == letter.isSpace();
        if (continues)
            found.last() += letter;
        else
            found.append(letter);
    }
    return found;
}

} // namespace

TextPiece::TextPiece(const QString& text, const TextStyle& style, const Movie& movie, const TextField& field)
    : m_style(style)
    , m_isSpace(text.trimmed().isEmpty())
{
    const int number = fontNumber(field, movie);
    const Font* embedded = field.embeddedGlyphs ? embeddedFont(style, movie, number) : nullptr;
    // One missing letter sends the whole piece to the system font, so a piece never mixes the two.
    // measureGlyphs depends on this check: its lookup would give glyph 0 for a letter the font
    // lacks.
    if (embedded && hasAll(*embedded, text)) {
        measureGlyphs(text, *embedded);
        return;
    }
    const QString family = systemFamily(style, movie.find<Font>(number));
    m_run = text::Run(text, {family, style.size, style.bold, style.italic});
    m_width = m_run.width();
    m_ascent = m_run.ascent();
    m_descent = m_run.descent();
}

void TextPiece::measureGlyphs(const QString& text, const Font& font)
{
    m_glyphs.setFillRule(Qt::WindingFill);
    const double size = m_style.size;
    char16_t previous = 0;
    for (const QChar letter : text) {
        // The key holds the left letter in the upper 16 bits and the right one in the lower, as
        // readMetrics stores it: "AV" is 0x00410056. The adjustment has to be added before the
        // glyph is placed, its advance afterwards.
        m_width += size * font.kerning.value(quint32(previous) << 16 | letter.unicode());
        const Glyph& glyph = font.glyphs[font.glyphOfCharacter[letter.unicode()]];
        m_glyphs.addPath(QTransform(size, 0, 0, size, m_width, 0).map(glyph.outline));
        m_width += size * glyph.advance;
        previous = letter.unicode();
    }
    // Without metrics, a size of 20 gives 18 above the baseline and 4 below.
    m_ascent = size * (font.hasMetrics() ? font.ascent : 0.9);
    m_descent = size * (font.hasMetrics() ? font.descent : 0.2);
}

void TextPiece::draw(QPainter& painter, QPointF baseline, const ColorTransform& color) const
{
    const QColor shown = QColor::fromRgba(color.map(m_style.color));
    if (m_glyphs.isEmpty()) {
        painter.setPen(shown);
        m_run.draw(painter, baseline);
    } else {
        painter.fillPath(m_glyphs.translated(baseline), shown);
    }
    // m_width includes what widen() added, so the underline runs on through justified blanks.
    if (m_style.underlined)
        painter.fillRect(QRectF(baseline + QPointF(0, m_descent / 3), QSizeF(m_width, m_style.size / 16)),
                         shown);
}

void TextLine::append(const TextPiece& piece)
{
    pieces.append(piece);
    width += piece.width();
}

void TextLine::justify(double room)
{
    // Blanks at the end would take a share of the room without being seen, so they go first, and
    // their width with them.
    while (!pieces.isEmpty() && pieces.last().isSpace())
        width -= pieces.takeLast().width();
    const auto blanks = std::count_if(pieces.begin(), pieces.end(), std::mem_fn(&TextPiece::isSpace));
    // With a room of 200, no indent, a width of 170 and three blanks, each blank grows by 10. A
    // line without blanks, or one that is already full, stays as it is.
    const double free = room - indent - width;
    if (blanks == 0 || free <= 0)
        return;
    for (TextPiece& piece : pieces) {
        if (piece.isSpace())
            piece.widen(free / double(blanks));
    }
    width += free;
}

double TextLine::ascent() const
{
    double highest = 0;
    for (const TextPiece& piece : pieces)
        highest = std::max(highest, piece.ascent());
    return highest;
}

double TextLine::descent() const
{
    double deepest = 0;
    for (const TextPiece& piece : pieces)
        deepest = std::max(deepest, piece.descent());
    return deepest;
}

QList<TextLine> linesOf(const TextField& field, const Movie& movie, double width)
{
    const Font* font = movie.find<Font>(fontNumber(field, movie));
    QList<TextLine> lines;
    for (const Paragraph& paragraph : paragraphsOf(field, font && font->bold, font && font->italic)) {
        TextLine line{{}, 0, field.indent, paragraph.alignment};
        for (const StyledText& styled : paragraph.texts) {
            // An empty text still gives its line a height.
            for (const QString& part : styled.text.isEmpty() ? QStringList{QString()} : pieces(styled.text)) {
                const TextPiece piece(part, styled.style, movie, field);
                // Blanks never wrap but stay at the end of their line, so a wrapped line starts
                // with a word. A word wider than the field is not broken: it gets a line to
                // itself.
                const bool wraps = field.wordWrap && !piece.isSpace() && !line.pieces.isEmpty() &&
                                   line.indent + line.width + piece.width() > width;
                if (wraps) {
                    if (paragraph.alignment == Qt::AlignJustify)
                        line.justify(width);
                    // The new line starts with an indent of 0, since only the first line of a
                    // paragraph is indented.
                    lines.append(std::exchange(line, {{}, 0, 0, paragraph.alignment}));
                }
                line.append(piece);
            }
        }
        // The last line of a paragraph is added without being justified.
        lines.append(line);
    }
    return lines;
}

} // namespace movie

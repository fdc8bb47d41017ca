/*
 * Reads fonts, static text and text fields. A font arrives either whole, through readFont, or in
 * two steps: readFirstFont gives bare outlines, and readFontInfo later adds the name, style and
 * letters to them. Glyph lengths are stored as fractions of the font size, so that text of any
 * size only has to multiply. Static text is checked against the fonts the movie has at that
 * moment, so those must be read before it.
 */
#include "platform/movie/TextReader.h"

#include "platform/movie/ShapeReader.h"

namespace movie {

namespace {

constexpr qsizetype longestText = 20'000;

char16_t readCharacter(ByteReader& in, bool wide)
{
    if (wide)
        return char16_t(in.u16());
    const auto byte = uchar(in.u8());
    // From file version 6 on, the byte is the character code itself; older files go through
    // westernLetter.
    return in.fileVersion() >= 6 ? char16_t(byte) : westernLetter(byte);
}

void setCharacter(Font& font, int glyph, char16_t character)
{
    font.glyphs[glyph].character = character;
    // Several glyphs may claim the same letter; the first one keeps it.
    if (!font.glyphOfCharacter.contains(character))
        font.glyphOfCharacter.insert(character, glyph);
}

void readMetrics(ByteReader& in, bool wideCodes, double unit, Font& font)
{
    font.ascent = in.u16() * unit;
    font.descent = in.u16() * unit;
    font.leading = in.s16() * unit;
    // There is one advance for each glyph, without a count, so the glyphs must have been added
    // before.
    for (Glyph& glyph : font.glyphs)
        glyph.advance = in.s16() * unit;
    // Writers leave out what follows; it is read apart so that the font stands without it.
    ByteReader rest = in.at(in.position());
    // A rectangle for each glyph lies before the kerning pairs and has to be passed over.
    for (qsizetype i = 0; i < font.glyphs.size(); ++i)
        readRect(rest);
    for (int count = rest.u16(); count > 0 && rest.ok(); --count) {
        const quint32 left = readCharacter(rest, wideCodes);
        const quint32 right = readCharacter(rest, wideCodes);
        const double adjustment = rest.s16() * unit;
        // A pair that the data cuts short is not kept.
        if (rest.ok())
            font.kerning.insert(left << 16 | right, adjustment);
    }
}

} // namespace

Font readFirstFont(ByteReader& in, Budget& budget)
{
    const ByteReader offsets = in.at(in.position());
    // The table has no count. Its offsets take two bytes each and the first one points just behind
    // the table, so a first offset of 6 means three glyphs. It is read through a reader of its
    // own, since the loop needs that offset again.
    const int count = in.at(in.position()).u16() / 2;
    Font font;
    for (int i = 0; i < count && in.ok() && budget.takeParts(1); ++i) {
        ByteReader outline = offsets.at(offsets.position() + in.u16());
        font.glyphs.append(Glyph{readGlyph(outline, 1.0 / 1024, budget)});
    }
    return font;
}

Font readFont(ByteReader& in, int unitsPerEm, Budget& budget)
{
    const double unit = 1.0 / unitsPerEm;
    const int flags = in.u8();
    const bool hasMetrics = flags & 0x80;
    const bool wideOffsets = flags & 8;
    const bool wideCodes = flags & 4;
    in.u8(); // language
    Font font;
    font.italic = flags & 2;
    font.bold = flags & 1;
    font.name = in.text(in.u8());
    const int count = in.u16();
    const auto readOffset = [wideOffsets](ByteReader& from) -> qsizetype {
        return wideOffsets ? from.u32() : from.u16();
    };
    // Offsets are counted from the start of their table, not from where each one is read.
    const qsizetype start = in.position();
    for (int i = 0; i < count && in.ok() && budget.takeParts(1); ++i) {
        ByteReader outline = in.at(start + readOffset(in));
        font.glyphs.append(Glyph{readGlyph(outline, unit, budget)});
    }
    // A font without glyphs may end here, with its name and style alone.
    if (count == 0 && in.atEnd())
        return font;
    const qsizetype codes = readOffset(in);
    // The table ends with the offset of the letter codes. They lie behind the outlines, which were
    // read through other readers, so `in` has to jump there.
    if (count > 0)
        in = in.at(start + codes);
    for (int i = 0; i < font.glyphs.size() && in.ok(); ++i)
        setCharacter(font, i, readCharacter(in, wideCodes));
    if (hasMetrics && !(count == 0 && in.atEnd()))
        readMetrics(in, wideCodes, unit, font);
    return font;
}

void readFontInfo(ByteReader& in, bool hasLanguage, Font& font)
{
    font.name = in.text(in.u8());
    // The bits differ from those in readFont: here 4 is italic, 2 bold and 1 wide codes.
    const int flags = in.u8();
    font.italic = flags & 4;
    font.bold = flags & 2;
    if (hasLanguage)
        in.u8();
    for (int i = 0; i < font.glyphs.size() && !in.atEnd(); ++i)
        setCharacter(font, i, readCharacter(in, flags & 1));
}

StaticText readStaticText(ByteReader& in, Channels channels, const Movie& movie, Budget& budget)
{
    StaticText text;
    text.bounds = readRect(in);
    text.matrix = readMatrix(in);
    const int glyphBits = in.u8();
    const int advanceBits = in.u8();
    if (glyphBits > 32 || advanceBits > 32)
        in.fail();
    // Carries over from one record to the next: a record changes only the fields its flags name,
    // and the position runs on from the last glyph.
    PlacedGlyph next;
    while (const int flags = in.u8()) {
        if (flags & 8)
            next.font = in.u16();
        if (flags & 4)
            next.color = readColor(in, channels);
        if (flags & 1)
            next.position.setX(in.s16() / twipsPerPixel);
        if (flags & 2)
            next.position.setY(in.s16() / twipsPerPixel);
        // The same flag covers the font number and the size, but the size is stored after the
        // offsets.
        if (flags & 8)
            next.size = in.u16() / twipsPerPixel;
        const Font* font = movie.find<Font>(next.font);
        for (int count = in.u8(); count > 0 && in.ok() && budget.takeParts(1); --count) {
            next.glyph = int(in.bits(glyphBits));
            const double advance = in.signedBits(advanceBits) / twipsPerPixel;
            // A glyph that cannot be found is left out, yet its advance still counts, so those
            // after it stay in place. The test for negative numbers is needed because 32 bits may
            // not fit an int.
            if (font && next.glyph >= 0 && next.glyph < font->glyphs.size())
                text.glyphs.append(next);
            next.position.rx() += advance;
        }
        // Glyph entries are packed in bits, while the next record starts on a whole byte.
        in.align();
    }
    return text;
}

TextField readTextField(ByteReader& in)
{
    enum First {
        HasFont = 1,
        HasMaximum = 2,
        HasColor = 4,
        ReadOnly = 8,
        Password = 16,
        Multiline = 32,
        WordWrap = 64,
        HasText = 128
    };
    enum Second { Embedded = 1, Html = 2, Border = 8, HasLayout = 32, AutoSize = 64, HasFontSymbol = 128 };
    TextField field;
    field.bounds = readRect(in);
    const int first = in.u8();
    const int second = in.u8();
    field.wordWrap = first & WordWrap;
    field.multiline = first & Multiline;
    field.password = first & Password;
    field.readOnly = first & ReadOnly;
    field.embeddedGlyphs = second & Embedded;
    field.html = second & Html;
    field.border = second & Border;
    field.autoSize = second & AutoSize;
    if (first & HasFont)
        field.font = in.u16();
    if (second & HasFontSymbol)
        field.fontSymbol = in.text();
    // The size is stored once, whether the font is given by number, by symbol or both.
    if (first & HasFont || second & HasFontSymbol)
        field.size = in.u16() / twipsPerPixel;
    if (first & HasColor)
        field.color = readColor(in, Channels::Rgba);
    if (first & HasMaximum)
        field.maximumLength = in.u16();
    if (second & HasLayout) {
        constexpr Qt::AlignmentFlag alignments[] = {Qt::AlignLeft, Qt::AlignRight, Qt::AlignHCenter,
                                                    Qt::AlignJustify};
        // Two bits choose the entry: 2 centres the text, 3 justifies it.
        field.alignment = alignments[in.u8() & 3];
        field.leftMargin = in.u16() / twipsPerPixel;
        field.rightMargin = in.u16() / twipsPerPixel;
        field.indent = in.s16() / twipsPerPixel;
        field.leading = in.s16() / twipsPerPixel;
    }
    // Read although it is not kept, because the text comes after it.
    in.text(); // the name of a variable
    if (first & HasText)
        field.text = in.text().left(longestText);
    return field;
}

} // namespace movie

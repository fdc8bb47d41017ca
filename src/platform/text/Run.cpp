#include "platform/text/Run.h"

#include "platform/text/Fonts.h"

#include <QCache>
#include <QPainter>
#include <QTextLayout>

#include <algorithm>

namespace text {

struct Run::Measured
{
    double width = 0;
    double ascent = 0;
    double descent = 0;
    QList<QGlyphRun> glyphs;
};

namespace {

// Fonts take whole pixels only. A run is therefore laid out once at this size, without hinting, so that
// everything about it grows in proportion, and its glyphs are then taken at the size asked for.
constexpr int LayoutSize = 100;

// Characters that the cache of measured runs may hold together.
constexpr int CachedCharacters = 200'000;

struct Key
{
    QString text;
    Style style;

    bool operator==(const Key&) const = default;
};

size_t qHash(const Key& key, size_t seed)
{
    const Style& style = key.style;
    return qHashMulti(seed, key.text, style.family, style.size, style.bold, style.italic,
                      int(style.direction));
}

// Some scripts have no slanted letters; they are set upright then.
bool lacksGlyphs(const QTextLayout& layout)
{
    const QList<QGlyphRun> runs = layout.glyphRuns();
    return std::any_of(runs.begin(), runs.end(),
                       [](const QGlyphRun& run) { return run.glyphIndexes().contains(0); });
}

// A mark to be set above the letter before it, such as the dot of a recurring decimal.
bool isMarkAbove(QChar character)
{
    return character >= u'\u0300' && character <= u'\u036F' && character.combiningClass() == 230;
}

// Fonts set these marks for small letters; over digits and capitals they would lie on them.
void raiseMarks(QList<QGlyphRun>& runs, const QString& text)
{
    constexpr double gap = 0.07 * LayoutSize;
    QString marks;
    std::copy_if(text.begin(), text.end(), std::back_inserter(marks), isMarkAbove);
    if (marks.isEmpty())
        return;
    QList<QRectF> letters;
    const auto forEachGlyph = [&](const auto& visit) {
        for (QGlyphRun& run : runs) {
            const QList<quint32> glyphs = run.glyphIndexes();
            const QList<quint32> markGlyphs = run.rawFont().glyphIndexesForString(marks);
            QList<QPointF> positions = run.positions();
            for (qsizetype i = 0; i < glyphs.size(); ++i) {
                const QRectF box = run.rawFont().boundingRect(glyphs[i]).translated(positions[i]);
                visit(box, glyphs[i] != 0 && markGlyphs.contains(glyphs[i]), positions[i]);
            }
            run.setPositions(positions);
        }
    };
    forEachGlyph([&](const QRectF& box, bool isMark, QPointF&) {
        if (!isMark)
            letters.append(box);
    });
    forEachGlyph([&](const QRectF& box, bool isMark, QPointF& position) {
        if (!isMark)
            return;
        const double middle = box.center().x();
        for (const QRectF& letter : letters) {
            if (letter.left() <= middle && middle <= letter.right())
                position.ry() -= std::max(0.0, box.bottom() + gap - letter.top());
        }
    });
}

QGlyphRun resized(QGlyphRun run, double size)
{
    const double scale = size / LayoutSize;
    QRawFont font = run.rawFont();
    font.setPixelSize(size);
    run.setRawFont(font);
    QList<QPointF> positions = run.positions();
    for (QPointF& position : positions)
        position *= scale;
    run.setPositions(positions);
    return run;
}

} // namespace

Run::Run(const QString& text, const Style& style)
{
    static QCache<Key, QSharedPointer<const Measured>> cache(CachedCharacters);
    const Key key{text, style};
    if (const auto* known = cache.object(key)) {
        m_measured = *known;
        return;
    }
    m_measured = measure(text, style);
    cache.insert(key, new QSharedPointer<const Measured>(m_measured), text.size() + 1);
}

QSharedPointer<const Run::Measured> Run::measure(const QString& text, const Style& style)
{
    QFont layoutFont = font(style.family, LayoutSize, style.bold, style.italic);
    layoutFont.setHintingPreference(QFont::PreferNoHinting);
    QTextOption option;
    option.setWrapMode(QTextOption::NoWrap);
    option.setTextDirection(style.direction);
    option.setUseDesignMetrics(true);

    QTextLayout layout(text, layoutFont);
    layout.setTextOption(option);
    layout.beginLayout();
    const QTextLine line = layout.createLine();
    layout.endLayout();
    if (style.italic && lacksGlyphs(layout)) {
        Style upright = style;
        upright.italic = false;
        return measure(text, upright);
    }

    auto measured = QSharedPointer<Measured>::create();
    if (!line.isValid())
        return measured;
    const double scale = style.size / LayoutSize;
    measured->width = line.horizontalAdvance() * scale;
    measured->ascent = line.ascent() * scale;
    measured->descent = line.descent() * scale;
    // Glyph positions count from the top of the line; a run is drawn from its baseline.
    QList<QGlyphRun> runs = layout.glyphRuns();
    raiseMarks(runs, text);
    for (QGlyphRun& run : runs) {
        QList<QPointF> positions = run.positions();
        for (QPointF& position : positions)
            position -= QPointF(line.naturalTextRect().left(), line.ascent());
        run.setPositions(positions);
        measured->glyphs.append(resized(run, style.size));
    }
    return measured;
}

double Run::width() const
{
    return m_measured ? m_measured->width : 0;
}

double Run::ascent() const
{
    return m_measured ? m_measured->ascent : 0;
}

double Run::descent() const
{
    return m_measured ? m_measured->descent : 0;
}

void Run::draw(QPainter& painter, const QPointF& baseline) const
{
    if (!m_measured)
        return;
    for (const QGlyphRun& run : m_measured->glyphs)
        painter.drawGlyphRun(baseline, run);
}

} // namespace text

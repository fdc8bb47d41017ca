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
    for (QGlyphRun& run : layout.glyphRuns()) {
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

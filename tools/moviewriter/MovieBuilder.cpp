/*
 * Collects characters under rising numbers and lays the exported ones out in rows on the stage.
 * Lists of parts become timelines in one helper, for sprites as for the main timeline. A character
 * must be added before it is exported, because its bounds decide its place. The main timeline and
 * the stage's size are set only in `finish`.
 */
#include "moviewriter/MovieBuilder.h"

#include "platform/movie/MoviePainter.h"

namespace movie {

namespace {

constexpr double stageWidth = 1280;
constexpr double gap = 10;

Timeline timelineOf(const QList<FrameContent>& frames)
{
    Timeline timeline;
    QMap<std::tuple<int, int, QString>, std::pair<int, int>> births; // and the frame of each
    for (const FrameContent& content : frames) {
        Frame frame{content.label, {}};
        for (qsizetype i = 0; i < content.parts.size(); ++i) {
            Instance instance = content.parts[i];
            instance.depth = int(i) + 1;
            // From a count of parts to the last masked depth: a mask at depth 1 over two parts
            // gets 3.
            instance.clipDepth = instance.clipDepth > 0 ? instance.depth + instance.clipDepth : 0;
            // The same part in the next frame stays the same instance.
            const auto key = std::tuple(instance.depth, instance.character, instance.name);
            // Births count from 1. The current frame is not yet appended, so the size of the list
            // is its index.
            if (!births.contains(key))
                births.insert(key, {int(births.size()) + 1, int(timeline.frames.size())});
            std::tie(instance.birth, instance.since) = births[key];
            frame.shown.append(int(timeline.instances.size()));
            timeline.instances.append(instance);
        }
        timeline.frames.append(frame);
    }
    return timeline;
}

} // namespace

int MovieBuilder::add(const Character& character)
{
    // Nothing is ever removed here, so the size plus one is a free number, beginning with 1.
    const int id = int(m_movie.characters.size()) + 1;
    m_movie.characters.insert(id, character);
    return id;
}

int MovieBuilder::addSprite(const QList<FrameContent>& frames)
{
    return add(timelineOf(frames));
}

void MovieBuilder::exportSymbol(const QString& name, int character)
{
    m_movie.exportedNames.append(name);
    m_movie.symbols.insert(name, character);

    const QRectF area = bounds(m_movie, character);
    // At x = 900 a width of 400 would reach 1300, so a new row begins. A symbol wider than the
    // stage stays where it is if its row is empty.
    if (m_next.x() > 0 && m_next.x() + area.width() > stageWidth) {
        m_next = QPointF(0, m_next.y() + m_rowHeight + gap);
        m_rowHeight = 0;
    }
    Instance instance;
    instance.character = character;
    // Cancels the symbol's own corner and rounds up to whole pixels: with a left edge of -12.5 in
    // the first place it moves by 13.
    instance.name = name;
    instance.matrix =
        QTransform::fromTranslate(std::ceil(m_next.x() - area.left()), std::ceil(m_next.y() - area.top()));
    m_stage.append(instance);
    m_next.rx() += area.width() + gap;
    m_rowHeight = std::max(m_rowHeight, area.height());
}

Movie MovieBuilder::finish()
{
    m_movie.frameRate = 24;
    m_movie.timeline = timelineOf({{{}, m_stage}});
    // Measures the timeline set just before, so the order matters. An empty stage still gets 1 by
    // 1 pixel.
    const QRectF content = bounds(m_movie, mainTimeline);
    m_movie.stage =
        QRectF(0, 0, std::ceil(std::max(content.right(), 1.0)), std::ceil(std::max(content.bottom(), 1.0)));
    return m_movie;
}

} // namespace movie

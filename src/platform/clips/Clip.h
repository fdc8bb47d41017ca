#pragma once

#include "platform/clips/Drawing.h"

#include <QPointer>

namespace values {
class Timer;
} // namespace values

namespace clips {

// Shows one symbol of an asset movie, at first the first frame, at rest. Named parts of the artwork are its
// children: clips, or text parts where the file has text fields. They belong to the clip and go with it, also
// when a page has borrowed them; a part that was taken out stays out.
class Clip : public Drawing
{
    Q_OBJECT

public:
    explicit Clip(std::shared_ptr<const Artwork> artwork, int character = movie::mainTimeline);
    ~Clip() override;

    // Another clip of the same symbol, as it is at first; for pages that need one of their own.
    std::unique_ptr<Clip> another() const;

    // Frames are counted from 1; those outside give the nearest one.
    int frame() const { return m_frame; }
    int frameCount() const;
    void goTo(int frame);
    // A label, or else a number written out. False when there is no such frame.
    bool goTo(const QString& frame);

    // The part of that name, or path of names, where the program relies on it. Throws, and says which, when
    // it is missing or of another kind; artwork from outside is asked with find().
    template <typename T = DisplayObject>
    T& part(const QString& path) const
    {
        if (auto* found = find<T>(path))
            return *found;
        reportMissing(path);
    }

protected:
    void draw(QPainter& painter) override;
    QRectF drawingArea() const override;
    bool drawingContains(QPointF point) const override;

private:
    // What the parts of one clip, all levels down, may still come to; files can hold themselves.
    struct Allowance
    {
        int depth = 32;
        std::shared_ptr<int> parts = std::make_shared<int>(10'000);
    };
    struct Part
    {
        QPointer<display::DisplayObject> object;
        int instance = -1; // whose place and colours it was given
        QPointF position;
        QTransform transform;
    };

    Clip(std::shared_ptr<const Artwork> artwork, int character, const Allowance& allowance);

    [[noreturn]] void reportMissing(const QString& path) const;
    const movie::Timeline* timeline() const { return artwork().movie().timelineOf(m_character); }
    void showFrame();
    bool standsAlone(const movie::Instance& instance) const;
    display::DisplayObject* shownPart(int index, const QList<movie::Instance>& masks);
    display::DisplayObject* makePart(const movie::Instance& instance);
    void place(Part& part, int index);
    Drawing& drawing(qsizetype number);

    QRectF backgroundArea() const;

    int m_character;
    QRgb m_background = 0;
    Allowance m_allowance;
    int m_frame = 1;
    QHash<int, Part> m_parts; // by the birth of their instance
    QSet<int> m_shownParts;
    QList<Drawing*> m_drawings; // artwork above the first part
};

// A smoothed picture of an object, from its origin on, as large as the object now is. It can be made any
// number of times and leaves the object where it is.
std::unique_ptr<display::DisplayObject> smoothedCopy(const display::DisplayObject& original);

} // namespace clips

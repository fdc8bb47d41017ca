/*
 * Builds a number line with a marker above each tick and a ball to drop on one of them, or a plain
 * line with a ring at the right answer when it serves as support. The children are found again by
 * name: a marker's name ends with its number, and drop() reads the answer from it. m_selected
 * holds the student's number and m_correct the right one. initialise() has to draw the line before
 * an answer can be shown on it.
 */
#include "widgets/NumberLine/NumLineWithBall.h"

#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "widgets/NumberLine/TickLine.h"
#include "widgets/parts/Parts.h"

namespace widgets {

constexpr QPointF ballHome(tickLine::Length / 2, -150);
// Before the number that the marker stands for.
static const QString markerName = "dot";

int NumLineWithBall::spacing() const
{
    // Subtracted as doubles, since the distance between two far ints need not fit into an int. 0
    // to 10 gives int(501 / 10), which is 50 points.
    return tickLine::spacing(double(m_endNumber) - m_startNumber);
}

int NumLineWithBall::lastTick() const
{
    // The sum is made in 64 bits so that a start near the largest int cannot overflow. From 0 to
    // 1000 the last tick is 500.
    return int(std::min<qint64>(m_endNumber, qint64(m_startNumber) + 500));
}

void NumLineWithBall::initialise()
{
    tickLine::begin(*this, m_isSupport ? Qt::white : Qt::black);
    double x = tickLine::FirstTick;
    // A 64-bit counter can step past the largest int, which an int could not when the line ends
    // there.
    for (qint64 number = m_startNumber; number <= lastTick(); ++number, x += spacing()) {
        if (m_isSupport)
            addSupportNumber(int(number), x);
        else
            addNumber(int(number), x);
    }
    if (m_isSupport)
        highlightCorrectAnswer();
    else
        addBall();
}

// The number stands below its tick, and above it another one for the time after a wrong answer.
void NumLineWithBall::addNumber(int number, double x)
{
    const QString text = QString::number(number);
    tickLine::addTick(*this, x, text, QColor(0x00, 0x00, 0x99));
    // Only multiples of the increment are written out: with 5 these are -5, 0, 5 and so on. The
    // test for 0 prevents a division by zero, and 64 bits cover the smallest int divided by -1.
    if (m_increment != 0 && qint64(number) % m_increment == 0)
        addText(*this, text, QRectF(x - 25, tickLine::TickY + 8, 50, 50)).setName("Number" + text);
    auto& solution = addText(*this, text, QRectF(x - 25, tickLine::TickY - 48, 50, 30),
                             {.colour = QColor(0x1E, 0x8E, 0x46), .isBold = true});
    solution.setName("SolutionNumber" + text);
    // Hidden until showCorrectAnswer() looks it up by its name.
    solution.hide();
    clips::Clip& drop = addArtwork(*this, "numberLine", "marker");
    drop.setPos(x, tickLine::TickY - drop.height() / 2 - 5);
    // Every number gets a marker, written out or not, so the ball can also be dropped on a tick
    // without a number.
    drop.setName(markerName + text);
}

void NumLineWithBall::addSupportNumber(int number, double x)
{
    const QString text = QString::number(number);
    // In support all numbers are written; the multiples of the increment stand out in white with a
    // shade.
    const bool isMain = m_increment != 0 && qint64(number) % m_increment == 0;
    tickLine::addTick(*this, x, text, Qt::white);
    addText(*this, text, QRectF(x - 25, tickLine::TickY + 13, 50, 30),
            {.colour = isMain ? QColor(Qt::white) : QColor(0x66, 0x66, 0x66), .hasShade = isMain})
        .setName("Number" + text);
}

void NumLineWithBall::addBall()
{
    m_ball = &addArtwork(*this, "numberLine", "ball", ballHome);
    m_ball->setTouchMargin(16);
    connect(m_ball, &DisplayObject::pressed, this, [this] { m_ball->startDrag(dragBounds(*m_ball)); });
    connect(m_ball, &DisplayObject::released, this, &NumLineWithBall::drop);
    // A drag that is broken off ends like a release, so the ball does not stay hanging where it
    // was.
    connect(m_ball, &DisplayObject::cancelled, this, &NumLineWithBall::drop);
}

display::DisplayObject* NumLineWithBall::marker(int number) const
{
    return child(markerName + QString::number(number));
}

// The nearest of the numbers under the ball gets it. A ball that comes home leaves the former answer in
// force.
void NumLineWithBall::drop()
{
    const DisplayObject* nearest = nullptr;
    const auto distance = [this](const DisplayObject& place) { return std::abs(place.x() - m_ball->x()); };
    for (const DisplayObject* place : children()) {
        // The ball may touch several markers at once. The comparison is strict, so of two at the
        // same distance the earlier child keeps it.
        if (place->name().startsWith(markerName) && place->overlaps(*m_ball) &&
            (!nearest || distance(*place) < distance(*nearest)))
            nearest = place;
    }
    if (nearest)
        m_selected = nearest->name().mid(markerName.size()).toInt();
    m_ball->setPos(nearest ? nearest->pos() : ballHome);
}

std::optional<QString> NumLineWithBall::getAnswer() const
{
    return m_selected ? std::optional(QString::number(*m_selected)) : std::nullopt;
}

void NumLineWithBall::setUserAnswer(const std::optional<QString>& answers)
{
    // This only stores the number; the ball moves to it in showCorrectAnswer().
    m_selected.reset();
    if (answers)
        m_selected = numbers::toInt32(numbers::fromText(*answers));
}

void NumLineWithBall::readCorrectAnswer(const QString& text)
{
    m_correct = numbers::toInt32(numbers::leadingInteger(text));
}

void NumLineWithBall::setCorrectAnswer(const QString& answer)
{
    readCorrectAnswer(answer);
    if (m_isSupport)
        highlightCorrectAnswer();
    else
        showCorrectAnswer();
}

void NumLineWithBall::showCorrectAnswer()
{
    if (!m_selected || !m_ball)
        return;
    // An answer that came through setUserAnswer() has not moved the ball yet, so it is put on its
    // marker here.
    if (const DisplayObject* place = marker(*m_selected))
        m_ball->setPos(place->pos());
    if (m_selected == m_correct)
        return;
    m_ball->setTouchable(false);
    // The cast passes a null pointer on, so a right answer that has no marker on the line is left
    // unmarked.
    if (auto* place = qobject_cast<clips::Clip*>(marker(*m_correct))) {
        place->goTo(2);
        child("SolutionNumber" + QString::number(*m_correct))->show();
    }
}

void NumLineWithBall::highlightCorrectAnswer()
{
    // The right answer can arrive before the line is drawn; then nothing happens here, and
    // initialise() calls this again.
    if (!child("NumberLine") || !m_correct || m_correct < m_startNumber || m_correct > m_endNumber)
        return;
    const QString number = QString::number(*m_correct);
    const DisplayObject* tick = tickLine::tick(*this, number);
    // A number can lie within the range and still have no tick, because lastTick() cuts a long
    // line short.
    if (!tick)
        return model::Trace::log("NumLineWithBall.highlightCorrectAnswer() - there is no Tick", number);
    // Taking the former ring away first keeps a second call from leaving two.
    if (DisplayObject* former = child("Ring"))
        former->removeFromContainer();
    clips::Clip& ring = addArtwork(*this, "numberLine", "ring", tick->pos());
    ring.setName("Ring");
    ring.setScales(0.7, 0.7);
}

const display::PropertyTable& NumLineWithBall::properties() const
{
    // Built at the first call and shared by all objects of the class, as it refers to members and
    // holds no values. Some members go by two names, such as m_increment.
    static const auto table =
        display::PropertyTable(baseProperties())
            .field("startNumber", &NumLineWithBall::m_startNumber)
            .property("startNum", &NumLineWithBall::startNum, &NumLineWithBall::setStartNum)
            .field("endNumber", &NumLineWithBall::m_endNumber)
            .property("endNum", &NumLineWithBall::endNum, &NumLineWithBall::setEndNum)
            .field("increment", &NumLineWithBall::m_increment)
            .field("incCnt", &NumLineWithBall::m_increment)
            .field("isSupport", &NumLineWithBall::m_isSupport)
            .setter("correctAnswer", &NumLineWithBall::readCorrectAnswer)
            .operation("highlightCorrectAnswer", &NumLineWithBall::highlightCorrectAnswer);
    return table;
}

} // namespace widgets

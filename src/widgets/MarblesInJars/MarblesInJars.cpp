/*
 * Lays out a table, six jars and a random-looking spread of marbles, then rolls the marbles into
 * the jars one at a time. The run is a chain of animations: rollNext() moves a marble above its
 * jar, the end of that calls dropInto(), and the end of the fall calls rollNext() again. m_moved
 * counts the marbles sent off and alone determines the next marble, its jar and its place.
 */
#include "widgets/MarblesInJars/MarblesInJars.h"

#include "platform/clips/TextPart.h"
#include "platform/display/Tween.h"
#include "widgets/parts/Parts.h"

namespace widgets {

constexpr int jarCount = 6;
constexpr int placesInJar = 9;

void MarblesInJars::cleanup()
{
    // The lists hold plain pointers to what the layer contains, so they are emptied together with
    // it. With m_moved at 0 the marbles can be set rolling again.
    clear();
    m_jars.clear();
    m_marbles.clear();
    m_moved = 0;
}

void MarblesInJars::initialise()
{
    cleanup();
    m_layer = &make<DisplayObject>();
    m_layer->setScales(0.9, 0.9);
    addArtwork(*m_layer, "marbles", "table", {10, 130});
    addJars();
    addMarbles();
}

void MarblesInJars::addJars()
{
    double x = 50;
    for (int number = 1; number <= jarCount; ++number) {
        clips::Clip& jar = addArtwork(*m_layer, "marbles", "jar", {x, 60});
        jar.setName("mcJar" + QString::number(number));
        jar.part<clips::TextPart>("jarNum_txt").setText(QString::number(number));
        // The order in this list is the order in which the jars are filled.
        m_jars.append(&jar);
        x += jar.width() + 4;
    }
}

// No more than the jars can ever hold, and a second row of those for which the table is too short.
void MarblesInJars::addMarbles()
{
    const int count = int(std::clamp(m_totalMarbles, 0.0, double(jarCount * placesInJar)));
    constexpr double left = 10;
    constexpr double right = 790;
    double x = left;
    double row = 350;
    for (int number = 1; number <= count; ++number) {
        clips::Clip& marble = addArtwork(*m_layer, "marbles", "marble");
        // The width of this very marble decides whether it still fits, so the number in a row
        // follows from the artwork.
        if (x + marble.width() > right) {
            x = left + 30; // the table is narrower there
            row -= 80;
        }
        marble.setPos(x, row + 20 * m_random.below(4));
        marble.setName("mcMarble" + QString::number(number));
        marble.goTo(1 + m_random.below(marble.frameCount()));
        m_marbles.append(&marble);
        x += marble.width() + 1;
    }
}

void MarblesInJars::MoveTheBalls()
{
    if (m_moved > 0)
        return;
    // Taken once for the whole run: if the property changed halfway, the division in rollNext()
    // would send marbles to the wrong jars.
    m_capacity = int(std::clamp(m_marblesPerJar, 0.0, double(placesInJar)));
    rollNext();
}

// Marbles for which there is no jar left stay on the table.
void MarblesInJars::rollNext()
{
    if (m_capacity == 0 || m_moved == m_marbles.size() || m_moved == m_capacity * jarCount)
        return;
    // With a capacity of 4, the marble at index 5 goes to the jar at index 1 and there to place 2.
    clips::Clip& jar = *m_jars[m_moved / m_capacity];
    clips::Clip& marble = *m_marbles[m_moved];
    const int place = m_moved % m_capacity + 1;
    ++m_moved;
    marble.bringToFront();
    const auto& roll = display::play(display::Tween{&marble, 1, {{"x", jar.x() + 50}, {"y", jar.y() - 25}}});
    // The marble is the context of the connection, so if it is deleted the chain ends with it.
    connect(&roll, &display::Animation::ended, &marble,
            [this, &jar, &marble, place] { dropInto(jar, marble, place); });
}

void MarblesInJars::dropInto(clips::Clip& jar, clips::Clip& marble, int place)
{
    auto& holder = jar.part("holder");
    // From here on the marble's position counts within the holder, as do those of innerMC and the
    // ball places.
    holder.add(marble);
    marble.setPos(jar.part("holder.innerMC").pos());
    const QPointF target = jar.part("holder.ball" + QString::number(place)).pos();
    const auto& fall = display::play(
        display::Tween{&marble, 1, {{"x", target.x()}, {"y", target.y()}}, QEasingCurve::OutBounce});
    connect(&fall, &display::Animation::ended, &marble, [this, &jar, place] {
        // Only the last place brings the lid. 10 marbles at 4 to a jar close two jars and leave
        // the third open with 2.
        if (place == m_capacity)
            close(jar);
        rollNext();
    });
}

void MarblesInJars::close(clips::Clip& jar)
{
    auto& lid = jar.part("top");
    const QPointF mouth = jar.part("holder.innerMC").pos() + QPointF(0, 5);
    // The lid changes to the holder too, since the mouth is measured there.
    jar.part("holder").add(lid);
    display::play(display::Tween{&lid, 0.5, {{"x", mouth.x()}, {"y", mouth.y()}}});
}

const display::PropertyTable& MarblesInJars::properties() const
{
    static const auto table = display::PropertyTable(baseProperties())
                                  .field("totalMarbles", &MarblesInJars::m_totalMarbles)
                                  .field("marblesPerJar", &MarblesInJars::m_marblesPerJar)
                                  .operation("MoveTheBalls", &MarblesInJars::MoveTheBalls)
                                  .operation("cleanup", &MarblesInJars::cleanup);
    return table;
}

} // namespace widgets

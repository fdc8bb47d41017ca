/*
 * Builds small movies in memory with MovieBuilder, wraps them as Artwork and checks the Clip
 * objects made from them. The tests look up parts by dotted names, switch frames, and read single
 * pixels from snapshots, so what is drawn is checked along with the object tree. The jar artwork
 * serves most of them; its colours and sizes are chosen so that one pixel tells which part lies on
 * top. The last two tests use the built-in artwork "dial".
 */
#include "platform/clips/Clip.h"
#include "moviewriter/MovieBuilder.h"
#include "platform/clips/BuiltIn.h"
#include "platform/clips/TextPart.h"
#include "platform/display/SharedClock.h"
#include "support/ManualClock.h"

#include <QTest>

using clips::Clip;

// Character is the number that MovieBuilder returned for a shape, text or sprite; x and y are
// relative to the sprite that holds the part.
static movie::Instance part(int character, const QString& name = {}, double x = 0, double y = 0)
{
    movie::Instance instance;
    instance.character = character;
    instance.name = name;
    instance.matrix = QTransform::fromTranslate(x, y);
    return instance;
}

static movie::Shape square(QRgb color, double size)
{
    movie::FilledPath fill;
    fill.fill.color = color;
    fill.path.addRect(0, 0, size, size);
    return {{{{fill}, {}}}};
}

// A jar with a lid of two frames, a number, and a shine above both. In its second frame the lid stands higher
// and the number is gone.
static std::shared_ptr<const clips::Artwork> jarArtwork()
{
    movie::MovieBuilder builder;
    const int red = builder.add(square(qRgb(255, 0, 0), 40));
    const int blue = builder.add(square(qRgb(0, 0, 255), 20));
    const int shine = builder.add(square(qRgba(0, 255, 0, 255), 4));
    movie::TextField field;
    // Placed at y 24 in the jar, the field ends at 40, so it does not enlarge the jar beyond its
    // red square.
    field.bounds = QRectF(0, 0, 40, 16);
    field.text = "1";
    const int number = builder.add(field);
    const int lid = builder.addSprite({{"closed", {part(blue)}}, {"open", {part(blue, {}, 5)}}});
    // Later parts are drawn above earlier ones. The lid has the same name in both frames, by which
    // it can remain one object across them.
    const int jar = builder.addSprite(
        {{"full", {part(red), part(lid, "top"), part(number, "number_txt", 0, 24), part(shine)}},
         {"empty", {part(red), part(lid, "top", 0, -20)}}});
    builder.exportSymbol("jar", jar);
    return std::make_shared<const clips::Artwork>(builder.finish());
}

// The picture starts at -50, so the object's origin is pixel (50, 50), and points from -50 to 49
// can be asked, also left of or above the object.
static QColor colourAt(const display::DisplayObject& object, int x, int y)
{
    return object.snapshot(QRectF(-50, -50, 100, 100)).pixelColor(x + 50, y + 50);
}

class ClipTest : public QObject
{
    Q_OBJECT
private slots:
    void partsAreDrawnInTheirOrderAndReachedByName();
    void framesChangeWhatIsShownButNotWhatTheProgramMoved();
    void aPartMayHaveABackground();
    void aBorrowedPartStaysAway();
    void textsCanBeWritten();
    void tintOfOnePartKeepsTransparency();
    void aCopyIsAPictureOfTheObjectAsItIs();
    void aFileThatHoldsItselfEndsSomewhere();
    void builtInArtworkTurnsAboutItsOrigin();
    void missingArtworkIsNamed();
};

void ClipTest::partsAreDrawnInTheirOrderAndReachedByName()
{
    const Clip root(jarArtwork());
    auto* jar = root.find<Clip>("jar");
    QVERIFY(jar);
    QVERIFY(root.find<Clip>("jar.top"));
    QVERIFY(root.find<clips::TextPart>("jar.number_txt"));
    QVERIFY(!root.find("jar.bottom"));
    QCOMPARE(jar->contentBounds(), QRectF(0, 0, 40, 40));
    // The shine covers 4 pixels, the lid 20 and the jar 40, so the three points meet the topmost
    // part, the middle one and the lowest.
    QCOMPARE(colourAt(*jar, 2, 2), QColor(0, 255, 0));
    QCOMPARE(colourAt(*jar, 10, 10), QColor(0, 0, 255));
    QCOMPARE(colourAt(*jar, 30, 10), QColor(255, 0, 0));
}

void ClipTest::framesChangeWhatIsShownButNotWhatTheProgramMoved()
{
    const Clip root(jarArtwork());
    auto* jar = root.find<Clip>("jar");
    auto* lid = jar->find<Clip>("top");
    QVERIFY(jar->goTo("empty"));
    QCOMPARE(jar->find("top"), lid);
    // The lid is the same object as before, moved by the frame, because the program has not placed
    // it yet.
    QCOMPARE(lid->y(), -20.0);
    QVERIFY(!jar->find("number_txt"));
    QCOMPARE(colourAt(*jar, 2, 2), QColor(255, 0, 0));

    // Once the program has moved a part, frames leave its position alone; going back to the first
    // frame would otherwise put it at (0, 0).
    lid->setPos(3, 3);
    // Frames go by label or by number, counted from 1. A refused name, as below, leaves the
    // current frame in place.
    QVERIFY(jar->goTo("1"));
    QCOMPARE(lid->pos(), QPointF(3, 3));
    QVERIFY(jar->find("number_txt"));
    QVERIFY(!jar->goTo("ajar"));
    QVERIFY(!jar->goTo("3"));
    QCOMPARE(jar->frame(), 1);

    QVERIFY(lid->goTo("open"));
    QCOMPARE(lid->contentBounds(), QRectF(5, 0, 20, 20));
}

void ClipTest::aPartMayHaveABackground()
{
    movie::MovieBuilder builder;
    const int red = builder.add(square(qRgb(255, 0, 0), 10));
    // The squares touch just two corners of a 40 by 40 area, so (30, 5) meets neither of them and
    // can be blue only through the background.
    const int corners = builder.addSprite({{{}, {part(red), part(red, {}, 30, 30)}}});
    movie::Instance backed = part(corners, "backed");
    backed.background = qRgb(0, 0, 255);
    const int holder = builder.addSprite({{{}, {backed}}});
    Clip clip(std::make_shared<const clips::Artwork>(builder.finish()), holder);
    QCOMPARE(colourAt(clip, 5, 5), QColor(255, 0, 0));
    QCOMPARE(colourAt(clip, 30, 5), QColor(0, 0, 255));
    QCOMPARE(colourAt(clip, 45, 5).alpha(), 0);
    // The background also catches touches, but ends with the bounds of the part.
    QCOMPARE(clip.objectAt({30, 5}), clip.find("backed"));
    QCOMPARE(clip.objectAt({45, 5}), nullptr);
}

void ClipTest::aBorrowedPartStaysAway()
{
    display::DisplayObject page;
    const Clip root(jarArtwork());
    auto* jar = root.find<Clip>("jar");
    auto* lid = jar->find<Clip>("top");
    // Adding the lid to the page takes it out of the jar. Leaving and re-entering the frame must
    // neither fetch it back nor make a second one.
    page.add(*lid);
    jar->goTo(2);
    jar->goTo(1);
    QVERIFY(!jar->find("top"));
    QCOMPARE(lid->container(), &page);
}

void ClipTest::textsCanBeWritten()
{
    const Clip root(jarArtwork());
    auto* text = root.find<clips::TextPart>("jar.number_txt");
    const QImage before = text->snapshot();
    QVERIFY(text->properties().set(*text, "text", "8"));
    QCOMPARE(text->text(), QString("8"));
    QVERIFY(text->snapshot() != before);
    const QImage plain = text->snapshot();
    // The letter is the same, so the picture can differ only by the size in the markup.
    QVERIFY(text->properties().set(*text, "htmlText", "<font size='30'>8</font>"));
    QVERIFY(text->snapshot() != plain);
}

void ClipTest::tintOfOnePartKeepsTransparency()
{
    const Clip root(jarArtwork());
    auto* jar = root.find<Clip>("jar");
    // The tint replaces the blue of the lid and must not spill over the red beside it or the empty
    // space around the jar.
    jar->find("top")->setTint(QColor(255, 255, 0));
    QCOMPARE(colourAt(*jar, 10, 10), QColor(255, 255, 0));
    QCOMPARE(colourAt(*jar, 30, 10), QColor(255, 0, 0));
    QCOMPARE(colourAt(*jar, -10, 10).alpha(), 0);
}

void ClipTest::aCopyIsAPictureOfTheObjectAsItIs()
{
    const Clip root(jarArtwork());
    auto* jar = root.find<Clip>("jar");
    const auto copy = clips::smoothedCopy(*jar);
    // Hidden after the copy was made: the copy has to keep showing the blue lid. The jar itself
    // must still be in its own container.
    jar->find("top")->hide();
    QCOMPARE(copy->width(), 40.0);
    QCOMPARE(colourAt(*copy, 10, 10), QColor(0, 0, 255));
    QCOMPARE(jar->container(), &root);
}

void ClipTest::aFileThatHoldsItselfEndsSomewhere()
{
    movie::MovieBuilder builder;
    // The first character gets the number 1, so the sprite contains itself twice. Building has to
    // stop at some depth, as the parts double with each level, but not before the fourth.
    const int self = builder.addSprite({{{}, {part(1, "a"), part(1, "b")}}});
    QCOMPARE(self, 1);
    const Clip clip(std::make_shared<const clips::Artwork>(builder.finish()), self);
    QVERIFY(clip.find("a.a.a.a"));
}

void ClipTest::builtInArtworkTurnsAboutItsOrigin()
{
    const auto dial = clips::builtIn("dial");
    auto& hand = dial->part("hand");
    QCOMPARE(hand.bounds(), QRectF(47, 10, 6, 46));
    // The hand's own bounds reach from (-3, -40) to (3, 6) and its origin lies at (50, 50) of the
    // dial. A quarter turn maps (x, y) to (-y, x), giving 44 to 90 across and 47 to 53 down.
    hand.setRotation(90);
    QCOMPARE(hand.bounds(), QRectF(44, 47, 46, 6));
    QCOMPARE(clips::builtIn("dial", "hand")->contentBounds(), QRectF(-3, -40, 6, 46));
}

void ClipTest::missingArtworkIsNamed()
{
    // Returns the message of the exception, or an empty text if nothing was thrown, so a missing
    // exception fails the comparison too.
    const auto problem = [](const auto& run) {
        try {
            run();
        } catch (const std::exception& error) {
            return QString(error.what());
        }
        return QString();
    };
    const auto dial = clips::builtIn("dial");
    QCOMPARE(problem([&] { dial->part("pin"); }), "The artwork \"dial\" has no part \"pin\". It has: hand.");
    QCOMPARE(problem([&] { dial->part<clips::TextPart>("hand"); }),
             "The part \"hand\" of the artwork \"dial\" is of another kind.");
    QCOMPARE(problem([] { clips::builtIn("dials"); }), "There is no built-in artwork \"dials\".");
    QCOMPARE(problem([] { clips::builtIn("dial", "pin"); }),
             "The artwork \"dial\" has no symbol \"pin\". It has: hand, dial.");
}

QTEST_MAIN(ClipTest)
#include "ClipTest.moc"

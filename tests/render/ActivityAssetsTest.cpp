/*
 * Checks how a library of pictures and clips is loaded from a movie file and how its symbols are
 * shown on a page. The movies are built in memory, written to a temporary folder and read back, so
 * the tests need no sample files. Loading reports its outcome from the event loop, and load()
 * therefore runs the loop once before it hands the library over. The later tests give that library
 * to a ShownPage, move the page's own clock forward and then compare sizes, places or touches.
 */
#include "render/ActivityAssets.h"
#include "moviewriter/MovieBuilder.h"
#include "moviewriter/MovieWriter.h"
#include "render/ShownPage.h"
#include "render/WidgetBase.h"
#include "render/components/CustomMovieClip.h"

#include <QTemporaryDir>
#include <QTest>

using render::ActivityAssets;

// QTest calls a slot whose name ends in _data first and then runs its namesake once for each row.
// The private members are shared by all tests of the run.
class ActivityAssetsTest : public QObject
{
    Q_OBJECT
private slots:
    void symbolsAreFoundByTheirKeys();
    void filesThatCannotBeReadAreToldOnce_data();
    void filesThatCannotBeReadAreToldOnce();
    void aDiscardedLibraryCallsNobody();
    void aHandlerThatFailsEndsNothing();
    void picturesHaveTheirSizes_data();
    void picturesHaveTheirSizes();
    void aWidgetFindsItsClipsWheneverItIsSetUp();
    void aClipStandsInTheLastHolderAndOutlivesThePage();
    void picturesAndClipsAreDrawnWhereTheFileSays_data();
    void picturesAndClipsAreDrawnWhereTheFileSays();
    void aClipTakesTouchesWhereItIsDrawn_data();
    void aClipTakesTouchesWhereItIsDrawn();

private:
    QString write(const QByteArray& bytes);
    // Resets both counters, so that they tell about the latest library alone.
    std::shared_ptr<ActivityAssets> load(const QString& path);

    // Deleted with the test object, and the written movies go with it.
    QTemporaryDir m_folder;
    int m_loaded = 0;
    int m_failed = 0;
};

// The corner lies at the origin, so the side of the square is also the natural size of the symbol.
static movie::Shape square(double size)
{
    movie::FilledPath fill;
    fill.fill.color = qRgb(200, 30, 30);
    fill.path.addRect(0, 0, size, size);
    return {{{{fill}, {}}}};
}

// The sizes tell the symbols apart: image1 is 20 wide, image2 and bg are 50. image1 is a sprite
// with two labelled frames, the others are plain shapes that share one character.
static QByteArray sampleMovie()
{
    movie::MovieBuilder builder;
    const int small = builder.add(square(20));
    const int large = builder.add(square(50));
    movie::Instance part;
    part.character = small;
    part.name = "lid";
    // Both frames hold the same part, so a clip that has gone to "open" still has a "lid" to be
    // found and keeps its size.
    builder.exportSymbol("image1", builder.addSprite({{"shut", {part}}, {"open", {part}}}));
    builder.exportSymbol("image2", large);
    builder.exportSymbol("bg", large);
    return movie::writeMovie(builder.finish());
}

static movie::Shape polygon(const QPolygonF& corners)
{
    movie::FilledPath fill;
    fill.fill.color = qRgb(30, 30, 200);
    fill.path.addPolygon(corners);
    fill.path.closeSubpath();
    return {{{{fill}, {}}}};
}

// Two triangles that make a square, a wheel around its origin, and a plant that grows from below.
static QByteArray shapesMovie()
{
    movie::MovieBuilder builder;
    // Makes one sprite with a frame for each polygon. The frames have no labels, so the scripts of
    // the tests address them by number.
    const auto sprite = [&](const QList<QPolygonF>& frames) {
        QList<movie::FrameContent> contents;
        for (const QPolygonF& frame : frames) {
            movie::Instance instance;
            instance.character = builder.add(polygon(frame));
            contents.append({{}, {instance}});
        }
        return builder.addSprite(contents);
    };
    // The two halves meet on the line from 100, 0 to 0, 100. Their bounding boxes overlap there,
    // so only the outline tells which half a point belongs to.
    builder.exportSymbol("image1", sprite({QList<QPointF>{{0, 0}, {100, 0}, {0, 100}}}));
    builder.exportSymbol("image2", sprite({QList<QPointF>{{100, 0}, {100, 100}, {0, 100}}}));
    builder.exportSymbol("image3", sprite({QRectF(-20, -20, 40, 40)}));
    // The first frame fills 30 to 50 downwards and the second 0 to 50, so the drawn box changes
    // with the frame while the foot stays where it is.
    builder.exportSymbol("image4", sprite({QRectF(0, 30, 40, 20), QRectF(0, 0, 40, 50)}));
    // Has the outline of image3 but no number in its name, so that differences between the two
    // come from the name.
    builder.exportSymbol("wheel", sprite({QRectF(-20, -20, 40, 40)}));
    return movie::writeMovie(builder.finish());
}

QString ActivityAssetsTest::write(const QByteArray& bytes)
{
    // Numbering the files lets several movies lie in the folder at once, without one overwriting
    // another that a test still uses.
    static int number = 0;
    QFile file(m_folder.filePath(QString("%1.swf").arg(++number)));
    if (file.open(QIODevice::WriteOnly))
        file.write(bytes);
    // The file is closed, and its bytes flushed, when it goes out of scope here, before the caller
    // can open the path.
    return file.fileName();
}

std::shared_ptr<ActivityAssets> ActivityAssetsTest::load(const QString& path)
{
    m_loaded = m_failed = 0;
    // The handlers capture this test object and do nothing but count, so a test can tell one call
    // from two.
    auto assets = std::make_shared<ActivityAssets>(
        path, [this](ActivityAssets&) { ++m_loaded; }, [this](ActivityAssets&, const Error&) { ++m_failed; });
    // Without this turn of the event loop neither handler would have been called when the library
    // is returned.
    QCoreApplication::processEvents();
    return assets;
}

void ActivityAssetsTest::symbolsAreFoundByTheirKeys()
{
    const auto assets = load(write(sampleMovie()));
    QCOMPARE(m_loaded, 1);
    QCOMPARE(assets->definitions(), QStringList({"image1", "image2", "bg"}));
    // A name made of "image" and a number is listed by its number, other names as they are, and
    // "source" comes on top of the exported symbols.
    QCOMPARE(assets->keys(), QStringList({"1", "2", "bg", "source"}));
    // Numbered pictures can also be asked for with an underscore in front. A name without a number
    // has no such second form.
    for (const QString key : {"1", "2", "bg", "source", "_1", "_2"})
        QVERIFY2(assets->clip(key), qPrintable(key));
    QVERIFY(!assets->clip("_bg"));
    QCOMPARE(assets->naturalSize("2"), QSizeF(50, 50));
    // Takes the clips listed under the plain keys away, but "_1" can still be had and the natural
    // sizes remain known.
    assets->cleanUp();
    for (const QString key : {"1", "2", "bg", "source"})
        QVERIFY2(!assets->clip(key), qPrintable(key));
    QVERIFY(assets->clip("_1"));
    QCOMPARE(assets->naturalSize("1"), QSizeF(20, 20));
    QVERIFY(assets->keys().isEmpty());
}

void ActivityAssetsTest::filesThatCannotBeReadAreToldOnce_data()
{
    QTest::addColumn<QString>("path");
    QTest::newRow("missing") << m_folder.filePath("none.swf");
    // Thirty bytes keep the beginning of a real movie, so reading starts and fails further on,
    // unlike in the next row.
    QTest::newRow("truncated") << write(sampleMovie().left(30));
    QTest::newRow("no movie") << write("GIF89a");
}

void ActivityAssetsTest::filesThatCannotBeReadAreToldOnce()
{
    QFETCH(QString, path);
    // The library is dropped at once. That does no harm, as the handlers have already run inside
    // load().
    load(path);
    QCOMPARE(m_failed, 1);
    QCOMPARE(m_loaded, 0);
}

void ActivityAssetsTest::aDiscardedLibraryCallsNobody()
{
    int calls = 0;
    {
        // Built without load(), because the library has to be gone before the event loop runs for
        // the first time.
        const ActivityAssets assets(
            write(sampleMovie()), [&](ActivityAssets&) { ++calls; },
            [&](ActivityAssets&, const Error&) { ++calls; });
    }
    QCoreApplication::processEvents();
    QCOMPARE(calls, 0);
}

void ActivityAssetsTest::aHandlerThatFailsEndsNothing()
{
    const ActivityAssets assets(write(sampleMovie()),
                                [](ActivityAssets&) { throw std::runtime_error("no such page"); }, {});
    // Must come before the loop is run. QTest fails the test if this warning does not arrive,
    // which proves that the exception was caught and logged.
    QTest::ignoreMessage(QtWarningMsg, "A handler failed: no such page");
    QCoreApplication::processEvents();
}

void ActivityAssetsTest::picturesHaveTheirSizes_data()
{
    QTest::addColumn<QString>("line");
    QTest::addColumn<QSizeF>("size");
    QTest::newRow("natural") << "image[2](5, 6)" << QSizeF(50, 50);
    // The data of the page holds "02", and the size expected is that of image2, so a leading zero
    // does not matter.
    QTest::newRow("by data") << "image[data[0]](5, 6)" << QSizeF(50, 50);
    QTest::newRow("given") << "image[2](5, 6, 100 x 30)" << QSizeF(100, 30);
    // A width above zero makes the given size count, even with a height of 0. With a width of 0
    // the given height of 80 is ignored and the natural size is used.
    QTest::newRow("width alone decides") << "image[2](5, 6, 100 x 0)" << QSizeF(100, 0);
    QTest::newRow("no width") << "image[2](5, 6, 0 x 80)" << QSizeF(50, 50);
    QTest::newRow("unknown") << "image[07](5, 6)" << QSizeF(0, 0);
}

void ActivityAssetsTest::picturesHaveTheirSizes()
{
    QFETCH(QString, line);
    QFETCH(QSizeF, size);
    ShownPage page("level 1\np = " + line, question("1", {"1"}, {"02"}), load(write(sampleMovie())));
    page.showLive();
    QCOMPARE(QSizeF(page.item("p")->width(), page.item("p")->height()), size);
    // What is drawn inside the item must have the size of the item. An unknown picture still has
    // its place but a size of zero.
    for (const auto* picture : page.item("p")->children())
        QCOMPARE(QSizeF(picture->width(), picture->height()), size);
    QCOMPARE(page.item("p")->pos(), QPointF(5, 6));
}

void ActivityAssetsTest::aWidgetFindsItsClipsWheneverItIsSetUp()
{
    // Makes liveClip() public, so that the test can call it from outside.
    struct Widget : render::WidgetBase
    {
        using WidgetBase::liveClip;
        using WidgetBase::WidgetBase;
    };
    Widget widget({load(write(sampleMovie())), {}});
    for (const QString name : {"image1", "bg"}) {
        clips::Clip* clip = widget.liveClip(name);
        QVERIFY(clip);
        widget.add(*clip);
        QVERIFY(!widget.liveClip(name)); // it can stand in one place only
        // Setting the widget up again has to release the clip from its old place, and the lookup
        // then gives the same object, not a copy.
        widget.initialise();
        QCOMPARE(widget.liveClip(name), clip);
    }
}

void ActivityAssetsTest::aClipStandsInTheLastHolderAndOutlivesThePage()
{
    // Both items ask for the same clip. It goes to b, the later one, and a is left without.
    const auto assets = load(write(sampleMovie()));
    ShownPage page("level 1\na = movie[1](5, 6, 40 x 40)\nb = movie[1](50, 6, 40 x 40)\n"
                   "initialisation\ntween b new_gotoAndStop=\"open\"\ntween b.lid new_alpha=\"0.5\"\n",
                   {}, assets);
    page.showLive();
    // Enough time for the tweens to end, so frame and transparency have their final values below.
    page.clock.advance(1000);
    QVERIFY(!page.item<render::CustomMovieClip>("a")->clip());
    // The guarded pointer turns null if the clip is deleted, which makes the check after the page
    // has gone meaningful.
    const QPointer<clips::Clip> clip = page.item<render::CustomMovieClip>("b")->clip();
    QVERIFY(clip);
    QCOMPARE(clip->frame(), 2);
    QCOMPARE(clip->find("lid")->alpha(), 0.5);
    QCOMPARE(clip->width(), 40.0);
    page.renderer->cleanUp();
    // Carries out pending deletions now. The clip survives them because it belongs to the library
    // and not to the page.
    ShownPage::deleteNow();
    QVERIFY(clip);
    page.showLive();
    QCOMPARE(page.item<render::CustomMovieClip>("b")->clip(), clip);
}

void ActivityAssetsTest::picturesAndClipsAreDrawnWhereTheFileSays_data()
{
    QTest::addColumn<QString>("lines");
    QTest::addColumn<QRectF>("area");
    const auto row = [](const char* name, const char* item, const char* actions, const QRectF& area) {
        QTest::newRow(name) << QString("p = %1\ninitialisation\n%2").arg(item, actions) << area;
    };
    // A clip is placed by its origin: the shape reaches from -20 to 20, so at 200, 100 it begins
    // at 180, 80.
    row("clip around its origin", "movie[3](200, 100)", "", {180, 80, 40, 40});
    row("clip that begins low", "movie[4](200, 100)", "", {200, 130, 40, 20});
    row("clip that has grown", "movie[4](200, 100)", "tween p new_gotoAndStop=2", {200, 100, 40, 50});
    // A given size is spread around the origin, too: 200 - 80 / 2 = 160 and 100 - 20 / 2 = 90.
    row("clip of a given size", "movie[3](200, 100, 80 x 20)", "", {160, 90, 80, 20});
    row("clip turned on its line", "movie[3](200, 100, 80 x 20) rotation=90", "", {190, 60, 20, 80});
    row("clip turned and scaled on its line", "movie[4](200, 100) rotation=90 scaleX=2", "",
        {210, 100, 20, 80});
    row("clip turned by a script", "movie[3](200, 100, 80 x 20)", "tween p new_rotation=90",
        {190, 60, 20, 80});
    row("clip without a number, turned", "movie[wheel](200, 100)", "tween p new_rotation=90",
        {180, 80, 40, 40});
    row("clip that rolls", "movie[3](200, 100)", "tween p new_x=300 new_rotation=90", {280, 80, 40, 40});
    // Scaling starts from the origin, so the gap above the plant doubles as well: 100 + 2 * 30 =
    // 160.
    row("clip scaled", "movie[4](200, 100)", "scale p 2", {200, 160, 80, 40});
    row("clip without a number, scaled", "movie[wheel](200, 100)", "scale p 2", {160, 60, 80, 80});
    row("clip scaled after it has grown", "movie[4](200, 100)", "tween p new_gotoAndStop=2\nscale p 2",
        {200, 100, 80, 100});
    row("clip given a width", "movie[3](200, 100)", "tween p new_width=80", {160, 80, 80, 40});
    row("clip given a width in its turn", "movie[3](200, 100)",
        "tween sequence\ntween p new_width=80\ntween execute", {160, 80, 80, 40});
    // The flash is over when the clock stops, and the width is back at 2 * 40 = 80.
    row("scaled clip whose width flashes", "movie[3](200, 100) scaleX=2",
        "tween flash\ntween p new_width=120\ntween execute", {160, 80, 80, 40});
    // A picture, unlike a clip, has its upper left corner at the given point, wherever the origin
    // of its symbol lies.
    row("picture", "image[3](200, 100)", "", {200, 100, 40, 40});
    // Turned around its middle at 240, 110, the 80 x 20 picture becomes 20 x 80 and begins at 230,
    // 70.
    row("picture turned on its line", "image[2](200, 100, 80 x 20) rotation=90", "", {230, 70, 20, 80});
    row("picture turned and mirrored on its line", "image[2](200, 100, 80 x 20) rotation=90 scaleX=\"-1\"",
        "", {230, 70, 20, 80});
    // Mirroring alone folds the picture over its left edge, from 200 back to 120.
    row("picture mirrored on its line", "image[2](200, 100, 80 x 20) scaleX=\"-1\"", "", {120, 100, 80, 20});
    row("tick turned and scaled on its line", "tick(200, 100, 40 x 20) rotation=90 scaleX=2", "",
        {180, 100, 20, 80});
    row("picture turned by a script", "image[2](200, 100, 80 x 20)", "tween p new_rotation=90",
        {230, 70, 20, 80});
    row("picture scaled", "image[3](200, 100)", "scale p 2", {200, 100, 80, 80});
    row("picture given a height", "image[3](200, 100)", "tween p new_height=20", {200, 100, 40, 20});
    // Scaled first, it is 160 x 40 with its middle at 280, 120. Turned around that it begins at
    // 280 - 20 = 260 and 120 - 80 = 40.
    row("picture scaled and turned", "image[2](200, 100, 80 x 20)", "scale p 2\ntween p new_rotation=90",
        {260, 40, 40, 160});
    row("picture stretched by its scale", "image[2](200, 100)", "tween p new_scaleX=2", {200, 100, 200, 100});
    // Groups place what is finally seen: the picture, 200 wide after scaling, begins at the corner
    // of the row although it is turned by half.
    row("picture turned and scaled in a row",
        "image[2](0, 0) in g rotation=180 scaleX=2\ng = hgroup(200, 100, 400 x 200)", "",
        {200, 100, 200, 100});
    row("picture mirrored in a column", "image[2](0, 0) in g scaleY=\"-1\"\ng = vgroup(200, 100, 400 x 200)",
        "", {200, 100, 100, 100});
    row("clip turned and mirrored in a row",
        "movie[4](0, 0) in g rotation=90 scaleX=\"-2\"\ng = hgroup(200, 100, 400 x 200)", "",
        {230, 100, 20, 80});
}

void ActivityAssetsTest::picturesAndClipsAreDrawnWhereTheFileSays()
{
    QFETCH(QString, lines);
    QFETCH(QRectF, area);
    ShownPage page("level 1\n" + lines, {}, load(write(shapesMovie())));
    page.showLive();
    page.clock.advance(1000);
    // The item's first child is what is really drawn. Its bounds are taken in page coordinates,
    // with all turning and scaling applied.
    const QRectF drawn = page.item("p")->children().value(0)->boundsIn(page.container);
    QCOMPARE(drawn.toRect(), area.toRect());
}

void ActivityAssetsTest::aClipTakesTouchesWhereItIsDrawn_data()
{
    QTest::addColumn<QPointF>("finger");
    QTest::addColumn<QString>("tapped");
    QTest::newRow("one triangle") << QPointF(130, 130) << "a";
    QTest::newRow("the other") << QPointF(170, 170) << "b";
    // On the line between the halves x + y is 300. Here it is 296, so the finger is still on the
    // first half.
    QTest::newRow("near the line between them") << QPointF(148, 148) << "a";
    // Six points left of the shape still count as a touch, while 40 points, as in the next row, do
    // not.
    QTest::newRow("just beside") << QPointF(94, 130) << "a";
    QTest::newRow("away from both") << QPointF(60, 130) << "";
    QTest::newRow("around its origin") << QPointF(385, 85) << "c";
    QTest::newRow("beside what lies around its origin") << QPointF(400, 127) << "c";
    // The finger is 8 points from the wheel, which begins at 380, but inside the box, which ends
    // at 376. What lies under the finger goes before what is merely near, and the same holds for
    // the next two rows.
    QTest::newRow("on an answer box close by") << QPointF(372, 100) << "box";
    QTest::newRow("on a picture close by") << QPointF(428, 100) << "d";
    QTest::newRow("on a button of a group close by") << QPointF(400, 72) << "e";
}

void ActivityAssetsTest::aClipTakesTouchesWhereItIsDrawn()
{
    QFETCH(QPointF, finger);
    QFETCH(QString, tapped);
    ShownPage page("level 1\n"
                   "row = hgroup(380, 36, 40 x 40)\n"
                   "e = button['7'](0, 0, 40 x 40) in row action=\"answer\"\n"
                   "a = movie[1](100, 100) action=\"click\"\n  say 'a'\nend_handler\n"
                   "b = movie[2](100, 100) action=\"click\"\n  say 'b'\nend_handler\n"
                   "box = input[1](300, 80, 76 x 40)\n"
                   "d = image[3](424, 80) action=\"click\"\n  say 'd'\nend_handler\n"
                   "c = movie[3](400, 100) action=\"click\"\n  say 'c'\nend_handler",
                   {}, load(write(shapesMovie())));
    page.showLive();
    QString heard;
    // Names are appended, so a tap that reached two items would give a longer string and fail the
    // comparison.
    for (const QString name : {"a", "b", "c", "d", "e", "box"})
        connect(page.item(name), &display::DisplayObject::tapped, this, [&, name] { heard += name; });
    page.stage.pointer().press(finger);
    page.stage.pointer().release(finger);
    QCOMPARE(heard, tapped);
}

// The generated code is included below because the class with Q_OBJECT is declared in this source
// file and not in a header.
QTEST_MAIN(ActivityAssetsTest)
#include "ActivityAssetsTest.moc"

#include "render/ActivityAssets.h"
#include "moviewriter/MovieBuilder.h"
#include "moviewriter/MovieWriter.h"
#include "render/ShownPage.h"
#include "render/WidgetBase.h"
#include "render/components/CustomMovieClip.h"

#include <QTemporaryDir>
#include <QTest>

using render::ActivityAssets;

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

private:
    QString write(const QByteArray& bytes);
    std::shared_ptr<ActivityAssets> load(const QString& path);

    QTemporaryDir m_folder;
    int m_loaded = 0;
    int m_failed = 0;
};

static movie::Shape square(double size)
{
    movie::FilledPath fill;
    fill.fill.color = qRgb(200, 30, 30);
    fill.path.addRect(0, 0, size, size);
    return {{{{fill}, {}}}};
}

static QByteArray sampleMovie()
{
    movie::MovieBuilder builder;
    const int small = builder.add(square(20));
    const int large = builder.add(square(50));
    movie::Instance part;
    part.character = small;
    part.name = "lid";
    builder.exportSymbol("image1", builder.addSprite({{"shut", {part}}, {"open", {part}}}));
    builder.exportSymbol("image2", large);
    builder.exportSymbol("bg", large);
    return movie::writeMovie(builder.finish());
}

QString ActivityAssetsTest::write(const QByteArray& bytes)
{
    static int number = 0;
    QFile file(m_folder.filePath(QString("%1.swf").arg(++number)));
    if (file.open(QIODevice::WriteOnly))
        file.write(bytes);
    return file.fileName();
}

std::shared_ptr<ActivityAssets> ActivityAssetsTest::load(const QString& path)
{
    m_loaded = m_failed = 0;
    auto assets = std::make_shared<ActivityAssets>(
        path, [this](ActivityAssets&) { ++m_loaded; }, [this](ActivityAssets&, const Error&) { ++m_failed; });
    QCoreApplication::processEvents();
    return assets;
}

void ActivityAssetsTest::symbolsAreFoundByTheirKeys()
{
    const auto assets = load(write(sampleMovie()));
    QCOMPARE(m_loaded, 1);
    QCOMPARE(assets->definitions(), QStringList({"image1", "image2", "bg"}));
    QCOMPARE(assets->keys(), QStringList({"1", "2", "bg", "source"}));
    for (const QString key : {"1", "2", "bg", "source", "_1", "_2"})
        QVERIFY2(assets->clip(key), qPrintable(key));
    QVERIFY(!assets->clip("_bg"));
    QCOMPARE(assets->naturalSize("2"), QSizeF(50, 50));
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
    QTest::newRow("truncated") << write(sampleMovie().left(30));
    QTest::newRow("no movie") << write("GIF89a");
}

void ActivityAssetsTest::filesThatCannotBeReadAreToldOnce()
{
    QFETCH(QString, path);
    load(path);
    QCOMPARE(m_failed, 1);
    QCOMPARE(m_loaded, 0);
}

void ActivityAssetsTest::aDiscardedLibraryCallsNobody()
{
    int calls = 0;
    {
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
    QTest::ignoreMessage(QtWarningMsg, "A handler failed: no such page");
    QCoreApplication::processEvents();
}

void ActivityAssetsTest::picturesHaveTheirSizes_data()
{
    QTest::addColumn<QString>("line");
    QTest::addColumn<QSizeF>("size");
    QTest::newRow("natural") << "image[2](5, 6)" << QSizeF(50, 50);
    QTest::newRow("by data") << "image[data[0]](5, 6)" << QSizeF(50, 50);
    QTest::newRow("given") << "image[2](5, 6, 100 x 30)" << QSizeF(100, 30);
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
    for (const auto* picture : page.item("p")->children())
        QCOMPARE(QSizeF(picture->width(), picture->height()), size);
    QCOMPARE(page.item("p")->pos(), QPointF(5, 6));
}

void ActivityAssetsTest::aWidgetFindsItsClipsWheneverItIsSetUp()
{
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
        widget.initialise();
        QCOMPARE(widget.liveClip(name), clip);
    }
}

void ActivityAssetsTest::aClipStandsInTheLastHolderAndOutlivesThePage()
{
    const auto assets = load(write(sampleMovie()));
    ShownPage page("level 1\na = movie[1](5, 6, 40 x 40)\nb = movie[1](50, 6, 40 x 40)\n"
                   "initialisation\ntween b new_gotoAndStop=\"open\"\ntween b.lid new_alpha=\"0.5\"\n",
                   {}, assets);
    page.showLive();
    page.clock.advance(1000);
    QVERIFY(!page.item<render::CustomMovieClip>("a")->clip());
    const QPointer<clips::Clip> clip = page.item<render::CustomMovieClip>("b")->clip();
    QVERIFY(clip);
    QCOMPARE(clip->frame(), 2);
    QCOMPARE(clip->find("lid")->alpha(), 0.5);
    QCOMPARE(clip->width(), 40.0);
    page.renderer->cleanUp();
    ShownPage::deleteNow();
    QVERIFY(clip);
    page.showLive();
    QCOMPARE(page.item<render::CustomMovieClip>("b")->clip(), clip);
}

QTEST_MAIN(ActivityAssetsTest)
#include "ActivityAssetsTest.moc"

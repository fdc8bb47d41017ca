/*
 * Checks style sheets, the pictures and sounds they name, and the texts of the interface. Some
 * tests parse small sheets or bundles written in place; others ask the built-in ones, which are
 * shared by the whole process. Mistakes in a sheet make parsing fail as a whole, while a missing
 * text is shown by its name in brackets with a warning.
 */
#include "platform/style/StyleSheet.h"
#include "platform/style/Texts.h"

#include <QFile>
#include <QGuiApplication>
#include <QPainter>
#include <QTest>

using namespace style;

class StyleTest : public QObject
{
    Q_OBJECT
private slots:
    void valuesAreTypedAndTakenOver()
    {
        // The second sheet changes "big" from 30 to 40, and the style of the first sheet has to
        // follow. Values can therefore be put in only after every sheet is read.
        const auto sheet = StyleSheet::parse({R"({"values": {"blue": "#0000FF", "big": 30},
            "styles": {".a": {"color": "$blue", "fontSize": "$big", "list": ["$blue", 1], "busy": true},
                       ".b": {"like": ".a", "fontSize": 12}}})",
                                              R"({"values": {"big": 40}})"});
        QVERIFY(sheet);
        const Declaration* b = sheet->find(".b");
        QVERIFY(b);
        QCOMPARE(b->colour("color"), QColor(Qt::blue));
        // What .b says itself wins over what it takes from .a, hence 12 and not 40.
        QCOMPARE(b->number("fontSize"), 12.0);
        // Names are replaced inside lists too, and numbers arrive as doubles.
        QCOMPARE(b->value("list").toList(), (QVariantList{QColor(Qt::blue), 1.0}));
        QVERIFY(b->flag("busy"));
        QCOMPARE(sheet->find(".a")->number("fontSize"), 40.0);
        QVERIFY(!b->value("gap").isValid());
        QVERIFY(!sheet->find(".c"));
    }

    void mistakesInASheetAreTold_data()
    {
        QTest::addColumn<QByteArray>("sheet");
        QTest::newRow("no JSON") << QByteArray("{\"styles\": ");
        QTest::newRow("unknown value") << QByteArray(R"({"styles": {".a": {"color": "$blue"}}})");
        // A value may not refer to another one, so there are no circles to follow.
        QTest::newRow("value of a value")
            << QByteArray(R"({"values": {"x": "$x"}, "styles": {".a": {"y": "$x"}}})");
        QTest::newRow("like itself") << QByteArray(R"({"styles": {".a": {"like": ".a"}}})");
        // The rules for "like" hold in the section "boxes" as well.
        QTest::newRow("like nothing") << QByteArray(R"({"boxes": {"a": {"like": "b"}}})");
    }

    void mistakesInASheetAreTold()
    {
        QFETCH(QByteArray, sheet);
        QVERIFY(!StyleSheet::parse({sheet}));
    }

    void colours_data()
    {
        QTest::addColumn<QVariant>("value");
        QTest::addColumn<QColor>("colour");
        QTest::newRow("number") << QVariant(0x0E2B8D) << QColor("#0E2B8D");
        // Zero is a colour. It must not be confused with an unset value, which gives an invalid
        // QColor as in the last row.
        QTest::newRow("black") << QVariant(0.0) << QColor(Qt::black);
        QTest::newRow("0x") << QVariant("0xFF8800") << QColor("#FF8800");
        QTest::newRow("name") << QVariant("red") << QColor(Qt::red);
        QTest::newRow("negative") << QVariant(-1) << QColor();
        QTest::newRow("unset") << QVariant() << QColor();
    }

    void colours()
    {
        QFETCH(QVariant, value);
        QTEST(colourOf(value), "colour");
    }

    // Every name that the built-in sheet uses for a picture or a sound must lead to one.
    void builtInSheetIsWhole()
    {
        const StyleSheet& sheet = StyleSheet::application();
        for (const QString& selector : sheet.selectors()) {
            const auto& values = sheet.find(selector)->values();
            for (auto value = values.begin(); value != values.end(); ++value) {
                const QString& name = value.key();
                const QByteArray place = (selector + " " + name).toUtf8();
                // The ending of the name tells what a value is for, so a new skin or sound is
                // covered without changing this test.
                if (name.endsWith("Skin") || name == "image" || name == "movie")
                    QVERIFY2(!sheet.picture(value->toString()).isEmpty(), place);
                if (name.endsWith("SoundEffect"))
                    QVERIFY2(QFile::exists(sheet.sound(selector, name)), place);
            }
        }
        // Asking for something that is no sound, or for an unknown selector, gives an empty path.
        QVERIFY(sheet.sound(".HeaderBarSounds", "color").isEmpty());
        QVERIFY(sheet.sound(".Nothing", "pressSoundEffect").isEmpty());
    }

    void picturesComeInThreeDensities()
    {
        const Picture tick = StyleSheet::application().picture("tick");
        // 160 is the base density: 48 pixels become 72 at one and a half times, and 96 at twice as
        // many.
        QCOMPARE(tick.pixmap(Density::Dpi160).size(), QSize(48, 48));
        QCOMPARE(tick.pixmap(Density::Dpi240).size(), QSize(72, 72));
        QCOMPARE(tick.pixmap(Density::Dpi320).size(), QSize(96, 96));
        // The wanted size is given for the base density, so 10 by 20 is doubled here.
        QCOMPARE(tick.pixmap(Density::Dpi320, {10, 20}).size(), QSize(20, 40));
    }

    void framesStandInTheirPlace()
    {
        const Picture working = StyleSheet::application().picture("working");
        QVERIFY(working.frames() > 1);
        const QImage first = working.pixmap(Density::Dpi160).toImage();
        // The number passed is frames() itself, and it has to give a picture other than the
        // default one.
        const QImage last = working.pixmap(Density::Dpi160, {}, working.frames()).toImage();
        QVERIFY(first != last);
        // A pixel that is the same in both frames shows that the picture doesn't shift while it
        // moves.
        QCOMPARE(first.pixelColor(2, 24), last.pixelColor(2, 24));
    }

    void textsTakeNumberedParameters()
    {
        Texts texts;
        QVERIFY(texts.add("b", R"({"sum": "{1} and {0}, {0}", "open": "{3} {x}"})"));
        // The first parameter looks like a placeholder itself. It must be put in as it is and not
        // be replaced again by "two".
        QCOMPARE(texts.text("b", "sum", {"{1}", "two"}), "two and {1}, {1}");
        // A number without a parameter and a name that is no number both stay as they are.
        QCOMPARE(texts.text("b", "open", {"a"}), "{3} {x}");
        QVERIFY(!texts.find("b", "none"));
        QVERIFY(!texts.add("b", "[1"));
        // Bundles come in several files.
        QVERIFY(texts.add("b", R"({"other": "c"})"));
        // Has to stand before the call that warns. The test also fails if the warning doesn't
        // come.
        QTest::ignoreMessage(QtWarningMsg, "The text \"sum\" of the bundle \"b\" comes twice");
        QVERIFY(!texts.add("b", R"({"sum": "a"})"));
    }

    void missingTextShowsItself()
    {
        QTest::ignoreMessage(QtWarningMsg, "No text \"Nowhere\" in the bundle \"Wrenfold\"");
        QCOMPARE(style::text("Nowhere"), "[Nowhere]");
        QCOMPARE(style::text("Close"), "Close");
        // An unknown locale is refused, and the change after it still works.
        QVERIFY(!Texts::changeLocale("xx_XX"));
        QVERIFY(Texts::changeLocale("en_AU"));
        QCOMPARE(style::text("Close"), "Close");
    }
};

// Pixmaps need a GUI application, which the guiless main would not provide.
QTEST_MAIN(StyleTest)
#include "StyleTest.moc"

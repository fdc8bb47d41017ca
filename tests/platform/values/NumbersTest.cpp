#include "platform/values/Numbers.h"
#include "platform/values/Random.h"

#include <QJSEngine>
#include <QTest>

// Qt's script engine judges: it follows the same standard.
class NumbersTest : public QObject
{
    Q_OBJECT
private slots:
    void textsBecomeNumbers_data()
    {
        QTest::addColumn<QString>("text");
        const QStringList texts{"",
                                " ",
                                "0",
                                "-0",
                                "12",
                                "012",
                                "12abc",
                                "abc",
                                " 3.9 ",
                                "-3.9",
                                "+7",
                                ".5",
                                "5.",
                                ".",
                                "-",
                                "1e3",
                                "1e",
                                "1e+",
                                "0x1F",
                                "0X1f",
                                "0x",
                                "-0x1",
                                "0b101",
                                "0o17",
                                "Infinity",
                                "-Infinity",
                                "infinity",
                                "1e400",
                                "-1e-400",
                                "1 000",
                                "2,5",
                                "1.2.3",
                                "0.1",
                                "2147483648",
                                "12e-2x",
                                "NaN",
                                "#ff",
                                "00.5",
                                "1_000",
                                "--1",
                                "\t\n4 ",
                                "\u00a05\u3000",
                                "99999999999999999999",
                                "0.00000001"};
        for (const QString& text : texts)
            QTest::newRow(qPrintable('"' + text + '"')) << text;
    }

    void textsBecomeNumbers()
    {
        QFETCH(QString, text);
        QJSEngine engine;
        engine.globalObject().setProperty("text", text);
        const auto expected = [&](const char* code) { return engine.evaluate(code).toString(); };
        QCOMPARE(numbers::toText(numbers::fromText(text)), expected("String(Number(text))"));
        QCOMPARE(numbers::toText(numbers::leadingNumber(text)), expected("String(parseFloat(text))"));
        QCOMPARE(numbers::toText(numbers::leadingInteger(text)), expected("String(parseInt(text))"));
        QCOMPARE(numbers::toText(numbers::leadingInteger(text, 16)), expected("String(parseInt(text, 16))"));
        QCOMPARE(QString::number(numbers::toInt32(numbers::fromText(text))),
                 expected("String(Number(text) | 0)"));
    }

    void numbersBecomeTexts()
    {
        QJSEngine engine;
        QJSValue toText = engine.evaluate("(function(number) { return String(number) })");
        values::Random random(5);
        QList<double> numbers{0,    -0.0,   1,    -1.5,      100,   1e20, 1e21, 123456789012345680000.0,
                              1e-6, 1.5e-6, 1e-7, 0.1 + 0.2, 5e-324};
        for (int i = 0; i < 300; ++i)
            numbers << (random.fraction() - 0.5) * std::pow(10.0, random.below(60) - 30);
        for (const double number : numbers)
            QCOMPARE(numbers::toText(number), toText.call({number}).toString());
    }

    void guidsDifferAndFollowTheirForm()
    {
        values::Random random(1);
        const QString first = random.guid();
        QVERIFY(QRegularExpression("^[0-9A-F]{8}-[0-9A-F]{4}-4[0-9A-F]{3}-[89AB][0-9A-F]{3}-[0-9A-F]{12}$")
                    .match(first)
                    .hasMatch());
        QVERIFY(first != random.guid());
        QVERIFY(values::Random().guid() != values::Random().guid());
    }
};

QTEST_GUILESS_MAIN(NumbersTest)
#include "NumbersTest.moc"

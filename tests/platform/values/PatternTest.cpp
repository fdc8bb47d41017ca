#include "platform/values/Pattern.h"

#include <QElapsedTimer>
#include <QJSEngine>
#include <QTest>

// Qt's script engine judges: it follows the same standard.
class PatternTest : public QObject
{
    Q_OBJECT
private slots:
    void meansWhatTheStandardSays_data()
    {
        QTest::addColumn<QString>("source");
        QTest::addColumn<QString>("text");
        QTest::newRow("groups") << "(\\d+)/(\\d+)"
                                << "x 13/4 5/6";
        QTest::newRow("absent and empty groups") << "^(a)?(b*)(c)?"
                                                 << "ad";
        QTest::newRow("end is the very end") << "a$"
                                             << "a\n";
        QTest::newRow("point stops at line ends") << "^(.*)" << QString("ab\u2028c");
        QTest::newRow("wide white space") << "^\\s+(\\S+)" << QString("\u00a0\ufeff\u3000x y");
        QTest::newRow("digits are ASCII") << "\\d" << QString("\u0663");
        QTest::newRow("negated set inside a class") << "[\\S,]+"
                                                    << " a,b c";
        QTest::newRow("hyphen behind a set") << "([\\w-.]+);([\\d-,]+)"
                                             << "x-1.5;-2,5-y";
        QTest::newRow("hyphen before a set") << "[+-\\d]+"
                                             << ",+-3.";
        QTest::newRow("hyphen between sets") << "[\\s-\\d]+"
                                             << "a -1b";
        QTest::newRow("bracket inside a class") << "[[:a]+"
                                                << "[:aa]";
        QTest::newRow("any character at all") << "a[^]b"
                                              << "a\nb";
        QTest::newRow("nothing at all") << "a[]b"
                                        << "ab";
        QTest::newRow("reference to an absent group") << "(a)?\\1b"
                                                      << "b";
        QTest::newRow("identity escapes") << "\\A\\z\\h\\-"
                                          << "Azh-";
        QTest::newRow("code of a character") << "\\u0041\\x42"
                                             << "AB";
        QTest::newRow("lazy") << "(.+?),(.*?)$"
                              << "a,b,c";
        QTest::newRow("separator") << "\\s*,\\s*"
                                   << "a , b,c ,";
        QTest::newRow("separator with a group") << "(,)|;"
                                                << "a,b;c";
        QTest::newRow("empty pattern") << ""
                                       << "abc";
        QTest::newRow("maybe nothing") << "x*"
                                       << "axxb";
        QTest::newRow("empty text") << ","
                                    << "";
        QTest::newRow("empty text, empty match") << "x*"
                                                 << "";
        QTest::newRow("look ahead") << "\\d(?=\\d{3}$)"
                                    << "1234567";
        QTest::newRow("words") << "\\b\\w+\\b"
                               << "--ab_1 c";
        QTest::newRow("literal braces") << "a{,2}b}+"
                                        << "a{,2}b}}";
    }

    void meansWhatTheStandardSays()
    {
        QFETCH(QString, source);
        QFETCH(QString, text);
        QJSEngine engine;
        engine.globalObject().setProperty("source", source);
        engine.globalObject().setProperty("text", text);
        const auto expected = [&](const char* code) { return engine.evaluate(code).toString(); };
        const auto shown = [](const QStringList& list) {
            QStringList items;
            for (const QString& item : list)
                items << (item.isNull() ? QString("-") : '<' + item + '>');
            return items.join(' ');
        };

        const values::Pattern pattern(source);
        const auto match = pattern.match(text);
        engine.evaluate("function shown(list) { return Array.from(list || [], item => item === undefined ? "
                        "'-' : '<' + item + '>').join(' ') }");
        QCOMPARE(match ? shown(match->captures) : QString(),
                 expected("shown(new RegExp(source).exec(text))"));
        const QString codes = "[$1|$&|$`|$'|$$|$9|$]";
        engine.globalObject().setProperty("codes", codes);
        QCOMPARE(pattern.replace(text, codes, values::Pattern::Replace::First),
                 expected("text.replace(new RegExp(source), codes)"));
        QCOMPARE(pattern.replace(text, codes, values::Pattern::Replace::All),
                 expected("text.replace(new RegExp(source, 'g'), codes)"));
    }

    // The script engine is no judge here: it does not split by empty matches as the standard says.
    void splits_data()
    {
        QTest::addColumn<QString>("source");
        QTest::addColumn<QString>("text");
        QTest::addColumn<QStringList>("parts");
        QTest::newRow("separator") << "\\s*,\\s*"
                                   << "a , b,c ," << QStringList{"a", "b", "c", ""};
        QTest::newRow("groups are parts too") << "(,)|;"
                                              << "a,b;c" << QStringList{"a", ",", "b", QString(), "c"};
        QTest::newRow("empty pattern") << ""
                                       << "abc" << QStringList{"a", "b", "c"};
        QTest::newRow("maybe nothing") << "x*"
                                       << "axxbc" << QStringList{"a", "b", "c"};
        QTest::newRow("empty text") << ","
                                    << "" << QStringList{""};
        QTest::newRow("empty text, empty match") << "x*"
                                                 << "" << QStringList();
        QTest::newRow("invalid") << "("
                                 << "a(b" << QStringList{"a(b"};
    }

    void splits()
    {
        QFETCH(QString, source);
        QFETCH(QString, text);
        QTEST(values::Pattern(source).split(text), "parts");
    }

    void ignoresCaseOfEveryLetter()
    {
        QVERIFY(values::Pattern(QString("\u00c9t\u00c9"), values::Pattern::IgnoreCase)
                    .matches(QString("\u00e9T\u00e9")));
    }

    void refusesWhatTheStandardRefuses_data()
    {
        QTest::addColumn<QString>("source");
        for (const char* source :
             {"(", "[a", "a)", "*a", "a++", "a{2}+", "(?i)a", "(?R)", "(*FAIL)", "\\", "a**"})
            QTest::newRow(source) << source;
    }

    void refusesWhatTheStandardRefuses()
    {
        QFETCH(QString, source);
        QVERIFY(!values::Pattern(source).isValid());
        QVERIFY(!values::Pattern(source).matches("a"));
    }

    void hopelessSearchEndsSoon()
    {
        QElapsedTimer timer;
        timer.start();
        QVERIFY(!values::Pattern("^(a+)+$").matches(QString(5000, 'a') + 'b'));
        QVERIFY(!values::Pattern("^(.*)(.*)(.*)(.*)(.*)x$").matches(QString(5000, 'a')));
        QVERIFY(timer.elapsed() < 2000);
    }
};

QTEST_GUILESS_MAIN(PatternTest)
#include "PatternTest.moc"

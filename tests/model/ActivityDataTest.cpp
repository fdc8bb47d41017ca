/*
 * Feeds small XML documents to ActivityData::fromXml and compares the fields, variables and markup
 * that come back. Qt Test runs a slot once for each row added by the slot of the same name ending
 * in _data, and QFETCH and QTEST find the columns by name, so these strings must match in both. A
 * refused file shows as a result that tests false, so the other tests check the result before
 * looking into it.
 */
#include "Page.h"

#include <QStringEncoder>
#include <QTest>

using namespace model;

class ActivityDataTest : public QObject
{
    Q_OBJECT
private slots:
    void readsElementsByTheBeginningOfTheirNames()
    {
        const auto data = ActivityData::fromXml(R"(<?xml version="1.0" encoding="UTF-8"?>
<Question xmlns:o="urn:other">
  <Else><actGUID>no</actGUID></Else>
  <ActivityData>
    <actGUID>first</actGUID><actGUID> second </actGUID>
    <actDifficultyLevel>x</actDifficultyLevel>
    <actQuestionType> 2nd</actQuestionType>
    <actData1 name="a">3</actData1><actData2><!-- note --> 4 &lt; 5 </actData2><o:actData3>6</o:actData3>
    <actAnswerHashLocal>1;2</actAnswerHashLocal><actAnswerLocal/>
  </ActivityData>
  <ActivityData><actData>7</actData></ActivityData>
</Question>)");
        QVERIFY(data);
        QCOMPARE(data->guid, "second");
        QCOMPARE(data->level, 0);
        QCOMPARE(data->subtype, 2);
        // actData1 and actData2 count as data because of how their names begin, and the second
        // ActivityData adds its 7 to the same list. The 6 is absent, as its element carries a
        // namespace prefix.
        QCOMPARE(data->data, (QStringList{"3", "4 < 5", "7"}));
        QCOMPARE(data->answerHashLocal, "1;2");
        // A hash that the file does not give is null, whereas the empty actAnswerLocal still makes
        // one entry. actAnswerHashLocal must not land among the answers, though its name begins
        // with actAnswer too.
        QVERIFY(data->answerHashEnglish.isNull());
        QCOMPARE(data->answersLocal, QStringList{""});
        QCOMPARE(data->toText(), "Level:       0\nType:        2\nAnswerHash:  \n"
                                 "\nQuestions:\n\nAnswers (English):\n\nAnswers (Local):\n  [0] \n"
                                 "\nData:\n  [0] 3\n  [1] 4 < 5\n  [2] 7\n\nSpeech:\n\nText:");
    }

    void namedElementsBecomeVariables()
    {
        Page page("level 1");
        // The leading underscore is dropped and the space becomes one, so '_first number' is found
        // as first_number, while the index in words[2] stays part of the name. The name on actGUID
        // makes no variable.
        QVERIFY(ActivityData::fromXml("<Q><ActivityData><actData name='_first number'>3</actData>"
                                      "<actData>4</actData><actVisualText name='words[2]'>w</actVisualText>"
                                      "<actGUID name='id'>g</actGUID></ActivityData></Q>",
                                      &page.parser.symbols));
        const auto& symbols = page.parser.symbols;
        QCOMPARE(symbols.get("first_number").text(), "3");
        QCOMPARE(symbols.get("words[2]").text(), "w");
        QVERIFY(!symbols.contains("id"));
    }

    // The files are UTF-8, whatever their first line says.
    void readsWhatOtherProgramsWrite_data()
    {
        QTest::addColumn<QByteArray>("file");
        QTest::addColumn<QString>("read");
        const auto row = [](const char* name, const QByteArray& beginning, const QByteArray& item,
                            const char* read) {
            const QByteArray file =
                beginning + "<Q><ActivityData><actData>" + item + "</actData></ActivityData></Q>";
            QTest::newRow(name) << file << QString(read);
        };
        const auto named = [](const char* encoding) {
            return QByteArray("<?xml version=\"1.0\" encoding=\"") + encoding + "\"?>";
        };
        // The item is written as UTF-8 bytes, so a reader that obeyed the named encoding would
        // turn the one euro sign into three characters.
        row("another encoding named", named("ISO-8859-1"), "5 \u20ac", "5 \u20ac");
        row("a wider one named", named("UTF-16"), "5 \u20ac", "5 \u20ac");
        row("blank line first", "\r\n" + named("UTF-8"), "5", "5");
        row("mark and blank line first", "\xef\xbb\xbf\n" + named("UTF-8"), "5", "5");
        // 0x80 cannot begin a character in UTF-8 and becomes U+FFFD. The vertical tab below is not
        // allowed in XML 1.0 and vanishes, and neither costs the rest of the item.
        row("a wrong byte", named("UTF-8"), "5 \x80", "5 \ufffd");
        row("a control character", named("UTF-8"), "5\x0b", "5");
        QStringEncoder wide(QStringEncoder::Utf16, QStringConverter::Flag::WriteBom);
        const QByteArray file = wide(QString("<Q><ActivityData><actData>5</actData></ActivityData></Q>"));
        QTest::newRow("the mark of another encoding") << file << "5";
        QTest::newRow("another encoding without its mark") << file.sliced(2) << "5";
    }

    void readsWhatOtherProgramsWrite()
    {
        QFETCH(QByteArray, file);
        const auto data = ActivityData::fromXml(file);
        QVERIFY(data);
        QTEST(data->data.value(0), "read");
    }

    // Formulas and rich texts arrive as markup, for others to read.
    void markupStaysMarkup()
    {
        const auto data = ActivityData::fromXml(
            "<Q><ActivityData><actQuestionText>  What is <b a=\"1\">3 &times; 4</b> &amp; <i><u/></i>?"
            "</actQuestionText><actData>5 &times; 6</actData></ActivityData></Q>");
        QVERIFY(data);
        // A question with elements inside keeps its own tag, leading spaces and entities. The data
        // has no child elements and comes back without its tag, yet its times entity stays as
        // written, since XML itself does not define that name.
        QCOMPARE(data->questions[0],
                 "<actQuestionText>  What is <b a=\"1\">3 &times; 4</b> &amp; <i><u/></i>?"
                 "</actQuestionText>");
        QCOMPARE(data->data[0], "5 &times; 6");
    }

    // Where there is text between elements, white space counts; elsewhere elements get lines of their own.
    void whiteSpaceAroundElements_data()
    {
        QTest::addColumn<QString>("written");
        QTest::addColumn<QString>("read");
        const auto row = [](const char* written, const char* read) {
            QTest::newRow(written) << written << read;
        };
        row("4,<u>7</u>26", "<actData>4,<u>7</u>26</actData>");
        row("the<b> big </b>dog", "<actData>the<b> big </b>dog</actData>");
        row("4,<b> <u>7</u> </b>26", "<actData>4,<b> <u>7</u> </b>26</actData>");
        // Only a blank stands between the two paragraphs, so each gets an indented line and the
        // first loses the spaces around its text. The second has text beside an element and stays
        // as written.
        row("<p> a </p> <p>4,<u>7</u></p>", "<actData>\n  <p>a</p>\n  <p>4,<u>7</u></p>\n</actData>");
        row("<i><u> </u></i>", "<actData>\n  <i>\n    <u/>\n  </i>\n</actData>");
    }

    void whiteSpaceAroundElements()
    {
        QFETCH(QString, written);
        const auto data = ActivityData::fromXml("<Q><ActivityData><actData>" + written.toUtf8() +
                                                "</actData></ActivityData></Q>");
        QVERIFY(data);
        QTEST(data->data.value(0), "read");
    }

    void refusesDamagedAndUnsafeFiles_data()
    {
        QTest::addColumn<QByteArray>("file");
        QTest::newRow("empty") << QByteArray();
        QTest::newRow("cut off") << QByteArray("<Q><ActivityData><actGUID>1</actGUID>");
        QTest::newRow("no question") << QByteArray("<Q/>");
        // Each tag is closed, so depth alone is the reason to refuse: 100,000 levels could exhaust
        // the stack of a reader that recurses.
        QTest::newRow("nested too deeply") << "<Q><ActivityData>" + QByteArray("<a>").repeated(100'000) +
                                                  QByteArray("</a>").repeated(100'000) +
                                                  "</ActivityData></Q>";
        QByteArray bomb = "<!DOCTYPE Q [<!ENTITY e0 'xxxxxxxxxx'>";
        // Each entity holds ten of the one before: e0 is 10 characters, e1 is 100, and e8 would
        // expand to 1,000,000,000 from less than a kilobyte.
        for (char i = '1'; i < '9'; ++i)
            bomb += QByteArray("<!ENTITY e") + i + " '" +
                    (QByteArray("&e") + char(i - 1) + ";").repeated(10) + "'>";
        QTest::newRow("growing entities")
            << bomb + "]><Q><ActivityData><actData>&e8;</actData></ActivityData></Q>";
    }

    void refusesDamagedAndUnsafeFiles()
    {
        QFETCH(QByteArray, file);
        QVERIFY(!ActivityData::fromXml(file));
    }

    void readsNoOtherFile()
    {
        const auto data = ActivityData::fromXml("<!DOCTYPE Q [<!ENTITY f SYSTEM 'file:///etc/hostname'>]>"
                                                "<Q><ActivityData><actData>&f;</actData></ActivityData></Q>");
        // Refusing the file, leaving the item empty and keeping the reference as text are all
        // accepted. The order matters, as data[0] is reached only when value(0) has found a text.
        QVERIFY(!data || data->data.value(0).isEmpty() || data->data[0] == "&f;");
    }
};

QTEST_GUILESS_MAIN(ActivityDataTest)
#include "ActivityDataTest.moc"

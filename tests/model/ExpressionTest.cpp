/*
 * Drives the expression language of a page through its resolver, evaluate and isTrue, and compares
 * the results with tables. The tables of names, values, numbers, placeholders, assignments and
 * conditions share one script and one set of question data, from which a new Page is built for
 * each row, so no row changes what another sees. The other tests bring their own scripts. Values
 * are compared with their type in front, because the type can differ where the text does not:
 * list.length is a String from the resolver and a Number from evaluate.
 */
#include "Page.h"

#include "model/language/Expressions.h"

#include <QElapsedTimer>
#include <QTest>

using namespace model;

static QString described(const Value& value)
{
    return value.isNone() ? "none" : value.typeName() + ' ' + value.toText();
}

class ExpressionTest : public QObject
{
    Q_OBJECT

    // The variables that all tables use.
    static QString variables()
    {
        // Many rows are calculated from these values, so a change here reaches far. n and a hold
        // texts that are expressions themselves, ring and gnir name each other, nobody is never
        // defined, and low with minus reaches the edge of 32-bit integers. count is a Number
        // because it comes from length, unlike b.
        return "level 1\n"
               "i = 2\nj = 1\nk = 2\nx[3] = 5\n"
               "n = '2+3'\na = 'b'\nb = 7\nhello = 'hello'\n"
               "list = ['one', 2, b]\ncount = list.length\n"
               "p[1] = 'p1'\np[2] = 'p2'\n"
               "ring = 'gnir'\ngnir = 'ring'\nself = '#{self}'\n"
               "words = ['b', 'A', 'a']\nnumbers = [10, 9, 1]\n"
               "item = rectangle(10, 20, 30 x 40)\n"
               "stroke = line(0, 0) to (9, 9)\n"
               "names = [item, nobody]\nundrawn = [stroke]\nlow = -2147483648\nminus = -1\n";
    }

    static std::shared_ptr<ActivityData> data()
    {
        auto data = Page::question("3/4", {"d0", "d1", "12"});
        data->level = 3;
        data->speech = QStringList{"s0"};
        data->answersLocal = QStringList{"3", "4"};
        return data;
    }

private slots:
    void names_data()
    {
        QTest::addColumn<QString>("name");
        QTest::addColumn<QString>("whileParsing");
        QTest::addColumn<QString>("whileExecuting");
        const auto row = [](const char* name, const char* parsing, const char* executing = nullptr) {
            QTest::newRow(name) << name << parsing << (executing ? executing : parsing);
        };
        row("x", "x");
        row("-12", "-12");
        row("3.5", "3.5");
        row(".Question", ".Question");
        row("#FF9900", "#FF9900");
        row("face", "face");
        // Indexes are worked out from the inside: with k = 2, x[k+1] becomes x[3], and y[x[3]]
        // becomes y[5] because x[3] holds 5. An index without a value, such as z, stays as
        // written.
        row("x[i]", "x[2]");
        row("x[k+1]", "x[3]");
        row("x[i][j]", "x[2][1]");
        row("y[x[3]]", "y[5]");
        row("x[z]", "x[z]");
        row("x[i].label.text", "x[2].label.text");
        row("y[data[2]]", "y[12]");
        // The mark @ is kept while parsing and taken off while executing.
        row("@x", "@x", "x");
        row("a#{b}", "a#{b}");
    }

    void names()
    {
        QFETCH(QString, name);
        Page page(variables(), data());
        page.parser.mode = Mode::Parsing;
        QTEST(page.parser.resolver.resolveToName(name), "whileParsing");
        page.parser.mode = Mode::Executing;
        QTEST(page.parser.resolver.resolveToName(name), "whileExecuting");
    }

    void values_data()
    {
        QTest::addColumn<QString>("expression");
        QTest::addColumn<QString>("value");
        const auto row = [](const char* expression, const char* value) {
            QTest::newRow(expression) << expression << value;
        };
        row("level", "String 1");
        row("currentType", "String 1");
        row("", "String ");
        row("'2+3'", "String 2+3");
        row("\"a'", "String a");
        row("n", "String 5");
        row("a", "String 7");
        row("apple", "String apple");
        // Operators run from left to right: 2+3 is 5, times 4 is 20. With spaces around it a
        // single operator is still calculated, but the longer 2 + 3 * 4 stays text.
        row("2+3*4", "String 20");
        row("2 + 3", "String 5");
        row("2 + 3 * 4", "String 2 + 3 * 4");
        row("10-4-3", "String 3");
        // Two whole numbers divide as integers and truncate towards zero, so 7/2 is 3 and -7/2 is
        // -3. A decimal point, as in 7.0/2, brings the fraction back.
        row("7/2", "String 3");
        row("0.1+0.2", "String 0.3");
        row("0.3/0.1", "String 3");
        row("1.0/3", "String 0.3333333333333333");
        row("-7/2", "String -3");
        row("-7%3", "String -1");
        row("1/0", "String 0");
        row("7.0/2", "String 3.5");
        row("1.5+1.5", "String 3");
        row("1.0/0", "String Infinity");
        // The true result, 2147483648, does not fit into 32 bits, and C++ leaves such a division
        // undefined, so it needs care of its own. Sums and products wrap: 65536*65536 is 2 to the
        // power of 32, which leaves 0.
        row("low/minus", "String -2147483648");
        row("2147483647+1", "String -2147483648");
        row("65536*65536", "String 0");
        // Names without a value count as 0 in a calculation, so don't - b comes to 0 - 7. The lone
        // apostrophe there must not open a quoted text.
        row("well-known", "String 0");
        row("count+1", "String 4");
        row("don't - b", "String -7");
        row("data[2]+data[i]", "String 24");
        row("data[i] / data[i + 0]", "String 1");
        row("data[2] + data[2] + data[2]", "String 12 + 12 + 12");
        row("x[k+1]-answer[0]", "String 2");
        row("data[2]*-3", "String -36");
        row("data[2]--b", "String 19");
        row("'a-b'.length", "String 3");
        row("data[i-1", "String -1");
        row("data[1]", "String d1");
        row("data[3]", "none");
        row("data[ ]", "none");
        row("data[-1]", "none");
        // Two dots include the last index, three leave it out. For data, a range past the end
        // gives none and one that runs backwards an empty Array, while list[1..5] is filled up
        // with empty entries.
        row("data[0..2]", "Array d0,d1,12");
        row("data[0...2]", "Array d0,d1");
        row("data[1..4]", "none");
        row("data[2..0]", "Array ");
        row("data[j]", "String d1");
        row("speech[0]", "String s0");
        row("answer[1]", "String 4");
        row("data.length", "String 4");
        row("list.length", "String 3");
        row("hello.length", "String 5");
        row("list[1]", "String 2");
        row("list[0]", "ConstantString one");
        row("list[2]", "String 7");
        row("list[9]", "none");
        row("list[1..5]", "Array 2,7,,,");
        row("list[j]", "String 2");
        row("list[i+1]", "none");
        row("list[i-1]", "String 2");
        // The index is 12 - 5 - 6 = 1, with 3*j choosing x[3]. Minus signs inside the brackets
        // must not split the whole expression.
        row("list[data[2]-x[3*j]-6]", "String 2");
        row("list[x[3]-3]-list[1]", "String 5");
        row("hello[1]", "String hello[1]");
        row("p[j]", "String p1");
        row("p[red]", "String p[red]");
        row("p[1..j]", "String p[1..j]");
        row("item", "String item");
        // With the flag g each bc turns into c-, where $1 is the group. Without it just the first
        // match changes, and words after the last call are dropped. The invalid pattern /(/ leaves
        // the text as it is.
        row("'abcabc'.replace(/b(c)/g, '$1-')", "String ac-ac-");
        row("'abcabc'.replace(/B/i, '.').replace(/a/, 'x') and more", "String x.cabc");
        row("'abc'.replace(/(/, 'x')", "String abc");
        row("providedAnswer[0]", "none");
        row("correctInput[1]", "none");
        row("ring", "String ring");
        row("list[0..2000000000]", nullptr);
    }

    void values()
    {
        QFETCH(QString, expression);
        QFETCH(QString, value);
        Page page(variables(), data());
        const Value result = page.parser.resolver.resolveToValue(expression);
        // The row without an expected text asks for two billion entries; the list must stop at
        // 100,000 instead of claiming memory for all of them.
        if (value.isNull())
            QCOMPARE(result.list()->size(), size_t(100'000));
        else if (expression == "ring") // whichever of the two names it stops at
            QVERIFY(result.isText());
        else
            QCOMPARE(described(result), value);
    }

    void wholeNumbers_data()
    {
        QTest::addColumn<QString>("expression");
        QTest::addColumn<int>("number");
        // Both # and 0x introduce hexadecimal digits, but a leading zero does not mean octal: 010
        // is 10. Letters after a number are ignored, fractions are cut towards zero, and a missing
        // item gives 0.
        const QMap<QString, int> rows{{"#ff", 255}, {"0x1F", 31}, {"12abc", 12}, {"abc", 0},     {"3.9", 3},
                                      {"-3.9", -3}, {"b", 7},     {"count", 3},  {"data[9]", 0}, {"010", 10}};
        for (auto row = rows.begin(); row != rows.end(); ++row)
            QTest::newRow(qPrintable(row.key())) << row.key() << row.value();
    }

    void wholeNumbers()
    {
        QFETCH(QString, expression);
        Page page(variables(), data());
        QTEST(page.parser.resolver.resolveToIntValue(expression), "number");
    }

    void placeholders_data()
    {
        QTest::addColumn<QString>("text");
        QTest::addColumn<QString>("whileParsing");
        QTest::addColumn<QString>("whileExecuting");
        // Each mode fills in its own placeholders and leaves the rest for the other one: plain
        // names while parsing, names with @ while executing.
        QTest::newRow("both kinds") << "#{b} and #{@b}"
                                    << "7 and #{@b}"
                                    << "#{b} and 7";
        QTest::newRow("inner first") << "#{p[#{j}]}"
                                     << "p1"
                                     << "#{p[#{j}]}";
        // A list, a Number and an unknown name have no text to insert, so their names appear
        // instead.
        QTest::newRow("no text") << "#{list}#{count}#{zz}"
                                 << "listcountzz"
                                 << "#{list}#{count}#{zz}";
        QTest::newRow("two lines") << "#{b}\n"
                                      "x"
                                   << "#{b}\nx"
                                   << "#{b}\nx";
    }

    void placeholders()
    {
        QFETCH(QString, text);
        Page page(variables(), data());
        QTEST(page.parser.resolver.resolveVariableInterpolations(text, Mode::Parsing), "whileParsing");
        QTEST(page.parser.resolver.resolveVariableInterpolations(text, Mode::Executing), "whileExecuting");
    }

    // The right side of an assignment knows more than a plain value.
    void assignedValues_data()
    {
        QTest::addColumn<QString>("expression");
        QTest::addColumn<QString>("value");
        const auto row = [](const char* expression, const char* value) {
            QTest::newRow(expression) << expression << value;
        };
        // The ends of a range stay as written, so n is not looked up. Dots count even inside
        // quotes, which is why the third row gives a Range with half of the quoted text at each
        // end.
        row("1..5", "Range Range{first: 1 last: 5 inclusive: true}");
        row("(1...n)", "Range Range{first: 1 last: n inclusive: false}");
        row("'Wait... for it'", "Range Range{first: 'Wait last: for it' inclusive: false}");
        row("[]", "Array ");
        row("[ ]", "Array ");
        row("[b, 'b', \"c\"]", "Array 7,b,c");
        row("['a,b']", "Array 'a,b'");
        row("hello.upperCase()", "String HELLO");
        row("words.capitalised()", "Array B,A,A");
        // lowerCase, join and sort on the wrong type give a message as a String, and the rows
        // compare its exact words.
        row("count.lowerCase()", "String \"count\" is not a String; it's Number");
        row("list.indexOf(b)", "String 2");
        row("list.indexOf('z')", "String -1");
        // Groups in the separator are kept between the parts. An invalid pattern splits nothing.
        // match lists the whole match first, then each group, with an empty entry for one that
        // took no part.
        row("'a1b'.split(/(\\d)/)", "Array a,1,b");
        row("hello.split(/(/)", "Array hello");
        row("hello.match(/l(l)(x)?/)", "Array ll,l,");
        row("hello.match(/z/)", "Array ");
        row("list.join(', ')", "String one, 2, 7");
        row("list.join('\\n')", "String one\n2\n7");
        row("hello.join(',')", "String * NON-ARRAY JOIN ON hello *");
        row("numbers.sort()", "Array 1,9,10");
        row("words.sort()", "Array A,a,b");
        row("x.split(/,/).sort()", "String * NON-ARRAY SORT ON x.split(/,/) *");
        row("list.reverse()", "Array 7,2,one");
        row("list.length", "Number 3");
        row("hello.length()", "String 5");
        row("10 - list.length", "String 7");
        row("'it's - me'.length", "String 9");
        row("'a-b'.replace(/-/, '').length", "String 2");
        row("numbers.choose(9)", "Array ");
        row("numbers.choose(0)", "Array ");
        row("nothing.choose", "none");
        // nobody has no item behind it and is passed over, so two names leave one entry.
        row("names.mapTo(x)", "Array 10");
        row("names.mapTo(alpha)", "Array [The DisplayObject does not have a property \"alpha\"]");
        row("undrawn.mapTo(alpha)", "Array [NULL DisplayObject]");
        row("names.itemsWithPropertyValue(type, 'Rectangle')",
            "Array DisplayItem:Rectangle{item} (10, 20, 30 x 40)");
        row("names.itemsWithPropertyValue(type, 'Line')", "Array ");
        row("2+3", "String 5");
    }

    void assignedValues()
    {
        QFETCH(QString, expression);
        Page page(variables(), data());
        QTEST(described(evaluate(page.parser, expression)), "value");
    }

    // Names of fields reach what each kind of item holds itself.
    void fieldsOfItems()
    {
        Page page("level 1\n"
                  "pic[1] = image[7](0, 0)\npic[2] = image[8](0, 0)\np = [pic[1], pic[2]]\n"
                  "box[1] = input[4](0, 0, 9 x 9) chars=3\nbox[2] = input[5](0, 0, 9 x 9)\n"
                  "b = [box[1], box[2]]\nword = label['one', '<b>two</b>':html](0, 0, 9 x 9)\nw = [word]\n"
                  "ok[1] = button['OK'](0, 0, 9 x 9)\no = [ok[1]]\n"
                  "part[1] = button['0.1'](0, 0, 9 x 9)\npart[2] = button['0.2'](0, 0, 9 x 9)\n"
                  "q = [part[1], part[2]]");
        // The two invert rows depend on their order, as the second flips back what the first has
        // set on the same page. box[2] states no chars and still reports 2.
        const std::pair<const char*, const char*> values[] = {
            {"p.mapTo(index)", "7,8"},
            {"p.sum(index)", "15"},
            {"q.sum(value)", "0.3"},
            {"b.mapTo(index)", "4,5"},
            {"b.mapTo(chars)", "3,2"},
            {"w.mapTo(text)", "one"},
            {"w.mapTo(originalText)", "'one', '<b>two</b>':html"},
            {"ok[1].invert(usedAsAnswer)", "true"},
            {"ok[1].invert(usedAsAnswer)", "false"},
            {"o.mapTo(value)", "OK"},
        };
        for (const auto& [expression, value] : values)
            QCOMPARE(expression + evaluate(page.parser, expression).toText(), expression + QString(value));
    }

    void longTextsAreReadToTheirEnd()
    {
        // The limits that stop endless expressions must not cut off long ones that do end. Each
        // two leads over one to 1, so 150 of them add up to 150 as well.
        Page page("level 1\none = 1\ntwo = one");
        QCOMPARE(page.value(QStringList(150, "1").join('+')), "150");
        QCOMPARE(page.value(QStringList(150, "two").join('+')), "150");
        const QString text = QString("word #{two}, ").repeated(500) + ".";
        QCOMPARE(page.parser.resolver.resolveVariableInterpolations(text, Mode::Parsing),
                 QString("word 1, ").repeated(500) + ".");
    }

    void choosesEachItemOnce()
    {
        Page page("level 1\nlist = [1, 2, 3]");
        // Three items have 3 * 2 * 1 = 6 orders. If all are equally likely, 100 draws miss one of
        // them less than once in ten million runs, so the test can insist on seeing six.
        QSet<QString> orders;
        for (int i = 0; i < 100; ++i) {
            const Value chosen = evaluate(page.parser, "list.choose(3)");
            QStringList items = chosen.toText().split(',');
            orders << items.join("");
            items.sort();
            QCOMPARE(items.join(""), "123");
        }
        QCOMPARE(orders.size(), 6);
        QCOMPARE(page.value("list"), "1,2,3");
    }

    void listsAreShared()
    {
        // Assignment hands on the same list, and push, reverse and sort change it in place: b,a
        // becomes b,a,c, then c,a,b, then a,b,c. The last push puts the list into itself, which
        // shows as an empty entry after the final comma.
        Page page("level 1\na = ['b', 'a']\nb = a\nb.push('c')\nc = b.reverse()\nd = a.sort()\nc.push(c)");
        QCOMPARE(page.value("a"), "a,b,c,");
        QCOMPARE(page.value("c"), page.value("a"));
    }

    void conditions_data()
    {
        QTest::addColumn<QString>("condition");
        QTest::addColumn<bool>("holds");
        const auto row = [](const char* condition, bool holds) {
            QTest::newRow(condition) << condition << holds;
        };
        row("(j == 1) || (b == 2)", true);
        row("(j == 2) || (b == 7)", true);
        // Here && binds tighter than ||, so j == 1 is enough. The brackets in the next row force
        // the other grouping, and i == 3 then makes it false.
        row("j == 1 || b == 2 && i == 3", true);
        row("(j == 1 || b == 2) && i == 3", false);
        row("((j == 1) && ((i == 2)))", true);
        row("( (j == 1) && (i == 2) )", true);
        row(" j == 1 || (j == 3) ", true);
        // Numeric texts are compared by value, so 01 equals 1 and 10 is above 9. Other texts must
        // match letter for letter, and < between them does not hold.
        row("3 == 3.0", true);
        row("01 == 1", true);
        row("-1 < 0.5", true);
        row("10 > 9", true);
        row("10 <= 9", false);
        row("hello == hello", true);
        row("hello == HELLO", false);
        row("hello != x", true);
        row("hello < world", false);
        row("hello", false);
        row("count == 3", false); // a number from .length is no text
        row("list == list", false);
        row("j = 1", false);
    }

    void conditions()
    {
        QFETCH(QString, condition);
        Page page(variables(), data());
        QTEST(isTrue(page.parser, condition), "holds");
    }

    // What names itself is given back after a bounded time.
    void endlessExpressionsEnd_data()
    {
        QTest::addColumn<QString>("lines");
        QTest::newRow("ring of names") << "a = 'b'\nb = 'a'\nc = a\nx = a+b";
        QTest::newRow("placeholder in itself") << "a = '#{a}#{a}'\nlabel[a](0, 0, 1 x 1) t=\"#{a}\"";
        // Each letter stands for two of the next and f leads back to a, so following each branch
        // would double the work at every step without end.
        QTest::newRow("doubling sums")
            << "a = 'b+b'\nb = 'c+c'\nc = 'd+d'\nd = 'e+e'\ne = 'f+f'\nf = 'a+a'\nx = a";
        QTest::newRow("index in itself") << "a = 'x[a]'\nx[a] = 1\ny = x[a]\nb = x[x[x[a]]]";
        QTest::newRow("endless sum") << "x = " + QStringList(9000, "1").join('+') +
                                            "\ny = " + QString("x[").repeated(9000);
        // Each round makes a list with two references to the last one, which costs little, but
        // after 100 rounds join would have 2 to the power of 100 entries to write.
        QTest::newRow("doubling lists")
            << "a = [1]\nfor i in 1..100\na = [a, a]\nend\nb = a.join('')\nc = a.upperCase()";
        QTest::newRow("list in itself") << "a = [1]\na.push(a)\nb = a.join(',')\nfor i in a\na.push(i)\nend";
        QTest::newRow("large loops") << "for i in 1..2147483647\nfor j in 1..2147483647\nx = j\nend\nend";
        QTest::newRow("assignment on a tap") << "initialisation\n@a = @a + 1\n@b = '#{@b}'\nreinitialise";
    }

    void endlessExpressionsEnd()
    {
        QFETCH(QString, lines);
        QElapsedTimer timer;
        // The clock starts before the page is built, because building it is what works through the
        // lines. No values are compared, as the rows only have to come to an end.
        timer.start();
        Page page("level 1\n" + lines);
        QVERIFY(page.activity);
        // Far above what it takes even under the sanitizers on a busy machine: only a hang passes it.
        QVERIFY2(timer.elapsed() < 60000, qPrintable(QString::number(timer.elapsed())));
    }
};

QTEST_GUILESS_MAIN(ExpressionTest)
#include "ExpressionTest.moc"

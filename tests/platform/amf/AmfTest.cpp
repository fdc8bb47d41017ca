/*
 * Checks the AMF codec against bytes written out by hand, in both directions for AMF3 and reading
 * alone for AMF0, and then the packets that carry calls and answers. Most tests are tables: a
 * _data function fills rows and the function of the same name runs once for each. Two record
 * types, registered before the first test, let decoded objects come back as C++ structs. Damaged,
 * cyclic or oversized input must end in an error rather than in a value.
 */
#include "platform/amf/Amf.h"
#include "platform/amf/Packet.h"
#include "platform/amf/Reader0.h"

#include <QtTest>
#include <limits>

// The order given to AMF_RECORD shows in the bytes: the row "record" below has the names x and y,
// then their values, after the alias demo.Point.
struct Point : amf::Record
{
    int x = 0;
    int y = 0;
    AMF_RECORD("demo", Point, amf::Record, x, y)
};

// Has one member of each kind that the tests convert: text, flag, number, date, record, typed
// lists of records and of texts, and a plain list. Its base adds x and y.
struct Everything : Point
{
    QString Text;
    bool Flag = false;
    double Real = std::numeric_limits<double>::quiet_NaN();
    QDateTime Date;
    std::shared_ptr<Point> Corner;
    amf::List<std::shared_ptr<Point>> Points;
    amf::List<QString> Names;
    QVariantList Plain;
    AMF_RECORD("demo", Everything, Point, Text, Flag, Real, Date, Corner, Points, Names, Plain)
};

// fromHex skips characters that are not hex digits, so the spaces in the rows merely group the
// bytes.
static QByteArray hex(const char* text)
{
    return QByteArray::fromHex(text);
}

static QVariant point(int x, int y)
{
    const auto result = std::make_shared<Point>();
    result->x = x;
    result->y = y;
    return amf::toValue(result);
}

// Compares by content, into records.
static bool isSame(const QVariant& one, const QVariant& other)
{
    // Both sides must hold a record for this branch; a record against anything else falls through
    // to the plain comparison at the end.
    const auto record = one.value<amf::RecordPointer>();
    const auto otherRecord = other.value<amf::RecordPointer>();
    if (record && otherRecord) {
        // The names must agree in order too, since they are compared as lists before the members
        // are looked up by name.
        const QStringList names = record->memberNames();
        return record->alias() == otherRecord->alias() && names == otherRecord->memberNames() &&
               std::all_of(names.begin(), names.end(), [&](const QString& name) {
                   return isSame(record->member(name), otherRecord->member(name));
               });
    }
    if (one.typeId() == QMetaType::QVariantList && other.typeId() == QMetaType::QVariantList) {
        const QVariantList items = one.toList();
        const QVariantList otherItems = other.toList();
        // With both ends given, std::equal also finds lists of different length unequal. Recursion
        // reaches records inside lists, but a map is compared as a whole by the last line.
        return std::equal(items.begin(), items.end(), otherItems.begin(), otherItems.end(), isSame);
    }
    return one == other;
}

class AmfTest : public QObject
{
    Q_OBJECT

private slots:
    // QtTest calls this before the other tests. Without the registration a decoded demo.Point
    // would stay a generic object that merely carries the alias.
    void initTestCase() { amf::registerRecords<Point, Everything>(); }

    void readsAndWrites_data();
    void readsAndWrites();
    void reads_data();
    void reads();
    void readsAmf0_data();
    void readsAmf0();
    void refuses_data();
    void refuses();
    void everyTruncatedInputIsRefused();
    void sharedListsStayShared();
    void collectionsHaveTheNameThatCodecsKnow();

    void recordsComeBackAsTheirType();
    void defaultsAndConversionsOfMembers();
    void unknownClassesKeepTheirAlias();

    void packetOfACall();
    void answers_data();
    void answers();
};

void AmfTest::readsAndWrites_data()
{
    QTest::addColumn<QVariant>("value");
    QTest::addColumn<QByteArray>("bytes");
    const auto row = [](const char* name, const QVariant& value, const char* bytes) {
        QTest::newRow(name) << value << hex(bytes);
    };
    row("undefined", {}, "00");
    row("null", amf::null(), "01");
    row("false", false, "02");
    row("true", true, "03");
    row("0", 0, "0400");
    row("127", 127, "047F");
    // Integers take 7 bits per byte, highest first, with the top bit set while more follow: 81 00
    // is 1 * 128 + 0.
    row("128", 128, "048100");
    row("16383", 16383, "04FF7F");
    row("16384", 16384, "04818000");
    row("2097151", 2097151, "04FFFF7F");
    // A fourth byte gives all its 8 bits, so the lengths end at 29 bits: 80 C0 80 00 is 0x40
    // shifted left by 15, which is 2097152.
    row("2097152", 2097152, "0480C08000");
    row("largest integer", 268435455, "04BFFFFFFF");
    row("-1", -1, "04FFFFFFFF");
    // The highest of the 29 bits is the sign, so the range runs from -2^28 to 2^28 - 1.
    row("smallest integer", -268435456, "04C0808000");
    row("1.5", 1.5, "053FF8000000000000");
    row("empty text", "", "0601");
    row("foo", "foo", "0607666F6F");
    row("beyond ASCII", QStringLiteral("é€"), "060BC3A9E282AC");
    row("date", QDateTime::fromMSecsSinceEpoch(0), "08010000000000000000");
    row("empty list", QVariantList{}, "090101");
    // Lengths are doubled with the low bit set: 07 means three items, 03 a text of one byte. A
    // clear low bit means a reference, so the final 00 is text number 0, "a" again.
    row("list with a repeated text", QVariantList{1, "a", "a"}, "090701040106036106 00");
    row("empty object", QVariantMap{}, "0A0B0101");
    row("object", QVariantMap{{"a", 1}}, "0A0B010361040101");
    // 23 is 2 * 16 + 3: two named members, with both the object and its class spelled out here. 15
    // is 2 * 10 + 1, for the ten letters of the alias.
    row("record", point(1, 2), "0A231564656D6F2E506F696E7403780379 04010402");
    // The second record starts with 0A 01, a new object of class number 0, so the alias and names
    // are not repeated.
    row("records sharing their class", QVariantList{point(1, 2), point(3, 4)},
        "0905010A231564656D6F2E506F696E740378037904010402 0A0104030404");
    row("bytes", hex("0102FF"), "0C070102FF");
}

void AmfTest::readsAndWrites()
{
    QFETCH(QVariant, value);
    QFETCH(QByteArray, bytes);
    // Compared as hex so that a failure prints readable bytes.
    QCOMPARE(amf::encode(value).toHex(), bytes.toHex());
    const Result<QVariant> read = amf::decode(bytes);
    QVERIFY(read);
    // QVariant finds 1 and 1.0 equal, so isSame alone would not notice an integer that came back
    // as a double.
    QCOMPARE(read->metaType(), value.metaType());
    QVERIFY(isSame(*read, value));
}

void AmfTest::reads_data()
{
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QVariant>("value");
    const auto row = [](const char* name, const char* bytes, const QVariant& value) {
        QTest::newRow(name) << hex(bytes) << value;
    };
    row("integer in more bytes than it needs", "04808001", 1);
    row("integer beyond 29 bits", "0541B0000000000000", 268435456.0);
    // A list with named entries becomes a map, in which the unnamed items go by their index: 7 is
    // found under "0".
    row("list with a named entry", "0903036B0301 0407", QVariantMap{{"k", true}, {"0", 7}});
    // The outer list has index 0 and the first object index 1, so the reference is 1 * 2 = 02.
    row("shared object", "0905010A0B01010A02", QVariantList{QVariantMap{}, QVariantMap{}});
    row("XML", "0B093C612F3E", "<a/>");
    row("integers", "0D050000000001FFFFFFFE", QVariantList{1, -2});
    // 4294967295 does not fit an int, so the value is expected as a double.
    row("unsigned integers", "0E0301FFFFFFFF", QVariantList{4294967295.0});
    row("doubles", "0F03003FF8000000000000", QVariantList{1.5});
    row("vector of records", "1003001564656D6F2E506F696E740A23000378037904010402", QVariantList{point(1, 2)});
    row("dictionary", "1103000603 6B0401", QVariantMap{{"k", 1}});
    row("dictionary by number", "11030004050401", QVariantMap{{"5", 1}});
    // An object cannot be the name of a map entry, so this dictionary becomes a list of key and
    // value pairs. Text and number keys, as in the rows above, give a map.
    row("dictionary by object", "1103000A0B01010401",
        QVariantList{QVariantMap{{"key", QVariantMap{}}, {"value", 1}}});
    // 07 marks a class that writes its own content. For a name ending in ArrayCollection that
    // content is one list, which takes the place of the wrapper.
    row("list wrapper", "0A0723782E4172726179436F6C6C656374696F6E0905010607666F6F0607626172",
        QVariantList{"foo", "bar"});
    // The wrapper takes the first index, its array the second, the following object the third.
    row("indexes around a list wrapper", "0907010A0723782E4172726179436F6C6C656374696F6E0901010A0B01010A06",
        QVariantList{QVariantList{}, QVariantMap{}, QVariantMap{}});
    row("date of no number", "08017FF8000000000000", amf::null());
    row("broken UTF-8", "0603FF", QString(QChar::ReplacementCharacter));
    // The second name is 00, a reference to the first text "a"; the later value wins.
    row("name given twice", "0A0B0103610401 00040201", QVariantMap{{"a", 2}});
}

void AmfTest::reads()
{
    QFETCH(QByteArray, bytes);
    QFETCH(QVariant, value);
    const Result<QVariant> read = amf::decode(bytes);
    QVERIFY2(read, qPrintable(read ? QString() : read.error().message));
    QVERIFY2(isSame(*read, value), qPrintable(QDebug::toString(*read)));
}

void AmfTest::collectionsHaveTheNameThatCodecsKnow()
{
    const QByteArray head = hex("0A07"), list = hex("09030106076F6E65");
    const QByteArray written = amf::encode(QVariant::fromValue(amf::Collection{{"one"}}));
    // 67 is 2 * 33 + 1, the length prefix of the 33 letters that follow. The 51 below stands for
    // 25 letters in the same way.
    QCOMPARE(written.toHex(), (head + char(67) + "flex.messaging.io.ArrayCollection" + list).toHex());
    QCOMPARE(amf::decode(written).value(), QVariantList{"one"});
    // As in files of earlier versions.
    const QByteArray earlier = head + char(51) + "messaging.ArrayCollection" + list;
    QCOMPARE(amf::decode(earlier).value(), QVariantList{"one"});
}

void AmfTest::readsAmf0_data()
{
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QVariant>("value");
    const auto row = [](const char* name, const char* bytes, const QVariant& value) {
        QTest::newRow(name) << hex(bytes) << value;
    };
    row("number", "00400C000000000000", 3.5);
    row("true", "0101", true);
    row("text", "0200026869", "hi");
    row("long text", "0C000000026869", "hi");
    row("null", "05", amf::null());
    row("undefined", "06", {});
    row("object", "0300016102000162000009", QVariantMap{{"a", "b"}});
    // An object ends at an empty name followed by 09. Here the first empty name is followed by 01,
    // a boolean, so it is an ordinary entry.
    row("object with an empty name", "0300000101000009", QVariantMap{{"", true}});
    row("named array", "0800000001000130020001 78000009", QVariantMap{{"0", "x"}});
    row("list", "0A00000002003FF000000000000005", QVariantList{1.0, amf::null()});
    // As in AMF3, the list itself counts as 0, so the object inside it is reference 1.
    row("shared object", "0A00000002030000090700 01", QVariantList{QVariantMap{}, QVariantMap{}});
    row("date", "0B00000000000000000000", QDateTime::fromMSecsSinceEpoch(0));
    // AMF0 has just doubles for numbers, so 1.0 must be converted for the int member x; y is
    // absent and keeps its default 0.
    row("record", "1000 0A64656D6F2E506F696E74 000178 003FF0000000000000 000009", point(1, 0));
}

void AmfTest::readsAmf0()
{
    QFETCH(QByteArray, bytes);
    QFETCH(QVariant, value);
    amf::Input input(bytes);
    const QVariant read = amf::Reader0(input).value();
    // The reader returns a value in any case and leaves failures in the input, so that is asked
    // first.
    QVERIFY2(input.ok(), qPrintable(input.ok() ? QString() : input.error().message));
    QVERIFY2(isSame(read, value), qPrintable(QDebug::toString(read)));
}

void AmfTest::refuses_data()
{
    QTest::addColumn<QByteArray>("bytes");
    const auto row = [](const char* name, const QByteArray& bytes) { QTest::newRow(name) << bytes; };
    row("nothing", {});
    row("unknown type", hex("12"));
    // The member "me" is a reference to object 0, which is still being read. A value cannot
    // contain itself, so cycles are refused.
    row("object containing itself", hex("0A0B01056D650A0001"));
    row("list containing itself", hex("0903010900"));
    row("reference to nowhere", hex("0A02"));
    // Index 1 exists but is an object, while marker 09 asks for a list.
    row("reference to another type", hex("0905010A0B01010902"));
    row("text reference to nowhere", hex("0602"));
    row("class reference to nowhere", hex("0A01"));
    // The content of such a class has a layout of its own, so for an unknown one the reader cannot
    // tell where it ends.
    row("externalizable class of unknown content", hex("0A0703580401"));
    // The count is 2^27 - 1 items with one byte left. It has to be refused from the count, not
    // after reserving room for it.
    row("list longer than the data", hex("09BFFFFFFF01"));
    row("vector longer than the data", hex("0FBFFFFFFF00"));
    row("dictionary longer than the data", hex("11BFFFFFFF00"));
    row("class with more names than data", hex("0ABFFFFFF301"));
    // A million lists, each inside the one before: a reader that recursed without a limit would
    // exhaust the stack.
    row("very deep nesting", hex("090301").repeated(1'000'000));

    // Small to send, but a record keeps a copy of each typed list.
    const QVariant names = QVariantList(10'000, "x");
    QVariantList records;
    // The objects are generic but carry the alias of Everything, so decoding makes real records
    // with typed Names. Copies would amount to 10,000 * 10,000 = 100 million texts.
    for (int count = 0; count < 10'000; ++count)
        records.append(
            amf::toValue(std::make_shared<amf::Object>("demo.Everything", QVariantMap{{"Names", names}})));
    row("one list in very many records", amf::encode(records));
}

void AmfTest::refuses()
{
    QFETCH(QByteArray, bytes);
    const Result<QVariant> read = amf::decode(bytes);
    QVERIFY(!read);
    QVERIFY(!read.error().message.isEmpty());
}

void AmfTest::everyTruncatedInputIsRefused()
{
    const auto everything = std::make_shared<Everything>();
    everything->Points = {std::make_shared<Point>(), std::make_shared<Point>()};
    everything->Plain = {1.5, QDateTime::currentDateTime(), QByteArray("x"), QVariantMap{{"k", "v"}}};
    const QByteArray bytes =
        amf::encode(QVariant::fromValue(amf::Dictionary{{{"all", amf::toValue(everything)}}}));
    // The whole input has to be readable first, or the refusals below would prove nothing about
    // the cut.
    QVERIFY(amf::decode(bytes));
    for (qsizetype length = 0; length < bytes.size(); ++length)
        QVERIFY(!amf::decode(bytes.left(length)));
}

// Forty levels of [x, x] are a few bytes, and would be a million million values if each were copied.
void AmfTest::sharedListsStayShared()
{
    QVariantList list{1};
    for (int level = 0; level < 40; ++level)
        list = {list, list};
    const QByteArray bytes = amf::encode(list);
    QVERIFY(bytes.size() < 400);
    const Result<QVariant> read = amf::decode(bytes);
    QVERIFY(read);
    // Sharing is checked by encoding again: lists that had been separated on reading would not
    // give the same short bytes. Comparing the values themselves would visit 2^40 items.
    QCOMPARE(amf::encode(*read), bytes);
}

void AmfTest::recordsComeBackAsTheirType()
{
    const auto sent = std::make_shared<Everything>();
    const auto corner = std::make_shared<Point>();
    // Beyond 2^28 - 1, so it does not fit an AMF integer; it has to travel as a double and still
    // arrive in an int.
    sent->x = 300'000'000;
    sent->Text = QStringLiteral("text");
    sent->Flag = true;
    sent->Real = 0.5;
    sent->Date = QDateTime::fromMSecsSinceEpoch(1'700'000'000'123);
    sent->Corner = corner;
    sent->Points = {corner, corner};
    sent->Names = {"one", "two"};
    sent->Plain = {1, "x"};

    const auto received = amf::record<Everything>(*amf::decode(amf::encode(amf::toValue(sent))));
    QVERIFY(received);
    QCOMPARE(received->x, 300'000'000);
    QCOMPARE(received->Text, sent->Text);
    QCOMPARE(received->Flag, true);
    QCOMPARE(received->Real, 0.5);
    QCOMPARE(received->Date, sent->Date);
    QCOMPARE(received->Points.size(), 2);
    QCOMPARE(received->Points.at(1), received->Corner); // one record, held three times
    QCOMPARE(received->Names, sent->Names);
    QCOMPARE(received->Plain, sent->Plain);
}

void AmfTest::defaultsAndConversionsOfMembers()
{
    Everything record;
    // An unset member reads as null, which differs from the invalid variant of a name that the
    // record does not have.
    for (const char* unset : {"Text", "Date", "Corner", "Points", "Names"})
        QCOMPARE(record.member(unset), amf::null());
    QVERIFY(!record.member("missing").isValid());
    QVERIFY(!record.setMember("missing", 1));
    QVERIFY(record.hasMember("x") && !record.hasMember("X"));

    // An empty list is a value: the member counts as set afterwards, though it holds as little as
    // before.
    record.setMember("Names", QVariantList{});
    QVERIFY(record.Names.isSet());
    // Fractions are cut off, not rounded, and what is not a number becomes 0.
    record.setMember("x", 7.9);
    QCOMPARE(record.x, 7);
    record.setMember("x", std::numeric_limits<double>::quiet_NaN());
    QCOMPARE(record.x, 0);
    // Far outside the range of int; the call has to get through, and no particular result is
    // expected.
    record.setMember("x", 1e300);
    record.setMember("Corner", "not a record");
    QCOMPARE(record.Corner, nullptr);
}

void AmfTest::unknownClassesKeepTheirAlias()
{
    // 13 is 1 * 16 + 3: one named member, "a", of a class "T" that is not registered. Alias and
    // member must survive so that encoding gives the same bytes.
    const QByteArray bytes = hex("0A13035403610401");
    const QVariant value = *amf::decode(bytes);
    QCOMPARE(value.value<amf::RecordPointer>()->alias(), "T");
    QCOMPARE(amf::member(value, "a"), 1);
    QCOMPARE(amf::encode(value).toHex(), bytes.toHex());
}

void AmfTest::packetOfACall()
{
    // The body is 0F = 15 bytes: an AMF0 list of one argument (5), the switch to AMF3 (1) and the
    // map with id 7 (9).
    const QByteArray bytes =
        hex("00030000000100075376632E67657400022F310000000F0A00000001110A0B0105696404 0701");
    QCOMPARE(amf::writeCall("Svc.get", {QVariantMap{{"id", 7}}}).toHex(), bytes.toHex());
    const Result<amf::Packet> packet = amf::readPacket(bytes);
    QVERIFY(packet);
    QCOMPARE(packet->messages.at(0).target, "Svc.get");
    QCOMPARE(packet->messages.at(0).body, (QVariantList{QVariantMap{{"id", 7}}}));

    // The answer goes to the response address of the call, "/1", with "/onResult" added.
    const amf::Message answer = amf::resultOf(packet->messages.at(0), "ok");
    QCOMPARE(amf::writePacket({.headers = {}, .messages = {answer}}).toHex(),
             hex("000300000001000B2F312F6F6E526573756C7400046E756C6C0000000511 06056F6B").toHex());
}

void AmfTest::answers_data()
{
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QString>("outcome");
    const QByteArray ok = hex("000300000001000B2F312F6F6E526573756C7400046E756C6C00000005110605 6F6B");
    const amf::Message call{"Svc.get", "/1", {}};
    const auto packet = [](const amf::Message& message) {
        return amf::writePacket({.headers = {}, .messages = {message}});
    };

    QTest::newRow("result") << ok << "result ok";
    QTest::newRow("bytes after it") << ok + "more"
                                    << "result ok";
    QTest::newRow("fault") << packet(amf::faultOf(call, {"Code", "Sentence", "Trace"}))
                           << "fault Code Sentence Trace";
    // This form has no details, so joining the parts leaves a space at the end of the expected
    // text.
    QTest::newRow("older fault") << packet(
                                        {"/1/onStatus", {}, QVariantMap{{"code", "C"}, {"description", "D"}}})
                                 << "fault C D ";
    // The body has 5 bytes. A length of 4 contradicts that and is an error, while FFFFFFFF in the
    // next row means that the length is not known.
    QTest::newRow("wrong length") << QByteArray(ok).replace(hex("00000005"), hex("00000004")) << "error";
    QTest::newRow("unknown length") << QByteArray(ok).replace(hex("00000005"), hex("FFFFFFFF"))
                                    << "result ok";
    QTest::newRow("no message") << hex("000300000000") << "error";
    QTest::newRow("page of a proxy") << QByteArray("<html>Sign in to the network</html>") << "error";
    // The flag true says that the receiver must understand the header, so an unknown name spoils
    // an otherwise good answer. The rows below set the same flag on names that are accepted.
    QTest::newRow("unknown header that must be understood")
        << amf::writePacket({.headers = {{"Strange", true, 1}}, .messages = {amf::resultOf(call, "ok")}})
        << "error";
    // Of another connection than ours, which lasts for one call.
    for (const char* name : {"AppendToGatewayUrl", "ReplaceGatewayUrl", "RequestPersistentHeader"})
        QTest::newRow(name) << amf::writePacket({.headers = {{name, true, "?id=1"}},
                                                 .messages = {amf::resultOf(call, "ok")}})
                            << "result ok";
}

void AmfTest::answers()
{
    QFETCH(QByteArray, bytes);
    const Result<amf::Answer> answer = amf::readAnswer(bytes);
    QString outcome = QStringLiteral("error");
    // A fault is an answer that was read successfully, so it must be told apart from bytes that
    // could not be read.
    if (answer && answer->fault)
        outcome =
            QStringList{"fault", answer->fault->code, answer->fault->description, answer->fault->details}
                .join(' ');
    else if (answer)
        outcome = QStringLiteral("result ") + answer->result.toString();
    QTEST(outcome, "outcome");
}

QTEST_GUILESS_MAIN(AmfTest)
#include "AmfTest.moc"

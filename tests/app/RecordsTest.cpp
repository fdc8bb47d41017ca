/*
 * Checks that records survive the AMF format and keep the names and order the services rely on.
 * One test runs through a text file of aliases and members, fills each record, encodes it, decodes
 * it and compares. The others compare or read exact bytes for the sign-in, put together with two
 * small helpers, and check that items in a typed list keep their own class. The records have to be
 * registered before any of this, because decoding finds the class by its alias.
 */
#include "app/Orvendel/Records.h"
#include "Folders.h"
#include "platform/amf/Amf.h"

#include <QtTest>

using namespace app;

// WireRecords.txt is the contract with the services and with stored files: aliases and members, letter for
// letter.
class RecordsTest : public QObject
{
    Q_OBJECT

private slots:
    void initTestCase() { wire::registerRecords(); }

    void thereAndBackByAlias_data();
    void thereAndBackByAlias();
    void signInIsWrittenAsTheServiceExpects();
    void signInAnswerIsRead();
    void itemsKeepTheirClassInTypedLists();
};

void RecordsTest::thereAndBackByAlias_data()
{
    QTest::addColumn<QStringList>("members");
    QFile file(SOURCE_FOLDER "/tests/app/WireRecords.txt");
    QVERIFY(file.open(QIODevice::ReadOnly));
    while (!file.atEnd()) {
        // simplified removes the line end and reduces runs of blanks to one, so the split below
        // gives no empty names between members. A line "x.Y: a b" becomes the row "x.Y" with the
        // members a and b.
        const QString line = QString::fromUtf8(file.readLine()).simplified();
        QTest::newRow(qPrintable(line.section(u':', 0, 0))) << line.section(u':', 1).trimmed().split(u' ');
    }
}

void RecordsTest::thereAndBackByAlias()
{
    QFETCH(QStringList, members);
    const QString alias = QTest::currentDataTag();
    if (alias.startsWith("entities."))
        return; // the bases never travel on their own
    const amf::RecordPointer record = amf::makeRecord(alias);
    // An alias without a registered class would give the generic object, which could pass the
    // later checks without proving anything about the class.
    QVERIFY2(!dynamic_cast<amf::Object*>(record.get()), "not registered");
    QCOMPARE(record->memberNames(), members);

    // Each member takes the first of these values that its type can hold.
    const QVariantList values{7, QDateTime::fromMSecsSinceEpoch(1'700'000'000'000), QVariantList{"8"}};
    for (const QString& name : members) {
        for (const QVariant& value : values) {
            record->setMember(name, value);
            // A typed list that cannot take a value reads as an empty list and not as none, so
            // both mean that the next value is tried.
            if (!amf::isNone(record->member(name)) && record->member(name) != QVariantList())
                break;
        }
    }
    const Result<QVariant> read = amf::decode(amf::encode(amf::toValue(record)));
    QVERIFY(read);
    const auto received = read->value<amf::RecordPointer>();
    QVERIFY(received);
    // Equal members are not enough: the decoded record must be of the same C++ class.
    QVERIFY(typeid(*received) == typeid(*record));
    for (const QString& name : members)
        QCOMPARE(received->member(name), record->member(name));
}

// Text of AMF 3: its length in one or two bytes, then its bytes.
static QByteArray text(const QByteArray& text)
{
    // The lowest bit says that the text itself follows. "Username" has 8 bytes, which gives 17, or
    // 0x11.
    const auto head = text.size() << 1 | 1;
    QByteArray result;
    // Above 0x7F the number is split into groups of seven bits. The alias of the sign-in request
    // has 76 bytes, giving 153, written as 0x81 0x19. Two bytes suffice up to a length of 8191.
    if (head > 0x7F)
        result.append(char(0x80 | head >> 7));
    return result + char(head & 0x7F) + text;
}

static QByteArray signInAlias(const QByteArray& name)
{
    return text("Orvendel.Security.AuthenticationService.ProxyEntities." + name);
}

void RecordsTest::signInIsWrittenAsTheServiceExpects()
{
    const auto request = std::make_shared<wire::MobileFastLoginRequest>();
    request->Username = "ann";
    request->ProductID = 1;
    // 0x53 announces a class with five fixed members, and their values follow in the order of the
    // names: the text "ann", null for the unset password, the integer 1, null for the unset
    // version and false.
    const QByteArray expected = "\x0A\x53" + signInAlias("MobileFastLoginRequest") + text("Username") +
                                text("Password") + text("ProductID") + text("CurrentApplicationVersion") +
                                text("IsReActivate") + '\x06' + text("ann") + "\x01\x04\x01\x01\x02";
    QCOMPARE(amf::encode(amf::toValue(request)).toHex(), expected.toHex());
}

void RecordsTest::signInAnswerIsRead()
{
    // The service lists members in an order of its own, and one that the program does not know.
    const QByteArray bytes = "\x0A\x43" + signInAlias("MobileFastLoginResponse") + text("AuthToken") +
                             text("New") + text("ProfileList") + text("IsError") + '\x06' + text("token") +
                             "\x03" + "\x0A\x07" + text("x.ArrayCollection") + "\x09\x03\x01" + "\x0A\x13" +
                             signInAlias("Profile") + text("UserProfileTypeEnum") + "\x04\x05" + "\x03";
    // Values are matched by name, not by position: the member New is skipped, and the 0x03 at the
    // end belongs to IsError. The profile list comes wrapped in a collection object around an
    // array of one item.
    const auto answer = amf::record<wire::MobileFastLoginResponse>(amf::decode(bytes).value());
    QVERIFY(answer);
    QCOMPARE(answer->AuthToken, "token");
    QVERIFY(answer->IsError);
    QCOMPARE(answer->ProfileList.size(), 1);
    QCOMPARE(answer->ProfileList.at(0)->UserProfileTypeEnum, 5);
    // A member that the answer does not mention stays unset.
    QVERIFY(!answer->Notifications.isSet());
}

void RecordsTest::itemsKeepTheirClassInTypedLists()
{
    const auto request = std::make_shared<wire::SynchronizeOfflineMobileActivitiesRequest>();
    const auto completed = std::make_shared<wire::CompletedActivity>();
    completed->TaskID = 3;
    // The list is declared for the base class. One derived and one plain item show that the class
    // is neither lost nor given to all.
    request->Activities = {completed, std::make_shared<wire::Activity>()};
    const auto received = amf::record<wire::SynchronizeOfflineMobileActivitiesRequest>(
        amf::decode(amf::encode(amf::toValue(request))).value());
    const auto first = std::dynamic_pointer_cast<wire::CompletedActivity>(received->Activities.at(0));
    QVERIFY(first);
    QCOMPARE(first->TaskID, 3);
    QVERIFY(!std::dynamic_pointer_cast<wire::CompletedActivity>(received->Activities.at(1)));
}

QTEST_GUILESS_MAIN(RecordsTest)
#include "RecordsTest.moc"

/*
 * Starts the AMFDUMP program on a temporary file and checks the JSON it prints, its exit status
 * and its error output. The tests go through run(), which returns the standard output and leaves
 * the other two results in members, so those describe the latest run and must be read before the
 * next one.
 */
#include "platform/amf/Amf.h"

#include <QtTest>

// Runs the program on files, as people do.
class AmfDumpTest : public QObject
{
    Q_OBJECT

private slots:
    void prints_data();
    void prints();
    void unreadableFileIsOneLineAndStatus1();
    void sharedValuesDoNotFloodTheOutput();

private:
    QByteArray run(const QByteArray& content);

    int m_status = 0;
    QByteArray m_errors;
};

// Whitespace is collapsed by simplified(), so the rows can give the expected JSON on one line
// however the program indents it.
QByteArray AmfDumpTest::run(const QByteArray& content)
{
    QTemporaryFile file;
    if (!file.open())
        return "no file";
    file.write(content);
    // Closing flushes the content for the other process; the file itself stays until the
    // QTemporaryFile is destroyed.
    file.close();
    QProcess process;
    process.start(AMFDUMP, {file.fileName()});
    process.waitForFinished();
    m_status = process.exitCode();
    m_errors = process.readAllStandardError();
    return process.readAllStandardOutput().simplified();
}

void AmfDumpTest::prints_data()
{
    QTest::addColumn<QByteArray>("bytes");
    QTest::addColumn<QByteArray>("json");
    const auto row = [](const char* name, const char* bytes, const char* json) {
        QTest::newRow(name) << QByteArray::fromHex(bytes) << QByteArray(json);
    };
    row("undefined", "00", "null");
    row("text", "0607666F6F", "\"foo\"");
    // The second item is a double that is not a number, for which JSON has no literal, hence the
    // text.
    row("numbers", "0905010407057FF8000000000000", "[ 7, \"NaN\" ]");
    row("date", "08010000000000000000", "\"1970-01-01T00:00:00.000Z\"");
    row("typed object", "0A13035403610401", "{ \"$class\": \"T\", \"a\": 1 }");
    // The body is announced as 5 bytes: 11 switches to AMF3, then 06 05 6F 6B is the text "ok".
    row("packet", "000300000001000B2F312F6F6E526573756C7400046E756C6C00000005110605 6F6B",
        "{ \"headers\": [ ], \"messages\": [ { \"body\": \"ok\", \"response\": \"\", \"target\": "
        "\"/1/onResult\" } ], "
        "\"version\": 3 }");
}

void AmfDumpTest::prints()
{
    QFETCH(QByteArray, bytes);
    QTEST(run(bytes), "json");
    QCOMPARE(m_status, 0);
    QCOMPARE(m_errors, QByteArray());
}

void AmfDumpTest::unreadableFileIsOneLineAndStatus1()
{
    for (const QByteArray& content :
         {QByteArray(), QByteArray("plain text"), QByteArray::fromHex("0003000000")}) {
        QCOMPARE(run(content), QByteArray());
        QCOMPARE(m_status, 1);
        QCOMPARE(m_errors.count('\n'), 1);
    }
}

void AmfDumpTest::sharedValuesDoNotFloodTheOutput()
{
    QVariantList list{1};
    // Written out in full, forty doublings would give 2^40 ones; a repeated list has to be printed
    // as a reference instead.
    for (int level = 0; level < 40; ++level)
        list = {list, list};
    const QByteArray output = run(amf::encode(list));
    QCOMPARE(m_status, 0);
    QVERIFY(output.contains("\"$ref\": \"#/"));
}

QTEST_GUILESS_MAIN(AmfDumpTest)
#include "AmfDumpTest.moc"

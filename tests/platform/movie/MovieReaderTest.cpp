/*
 * Checks that movies are read correctly in their plain, zlib and LZMA forms, that a written movie
 * reads back alike, and that damaged or oversized files end in an error or a usable movie. Good
 * files are compared by their fields and by pixels painted through drawn(). For bad ones, tests
 * either demand the Damaged error or just try reading and painting, where finishing is the proof.
 * The last test covers the pixel budget, by way of a file and then directly.
 */
#include "platform/movie/MovieReader.h"
#include "moviewriter/MovieBuilder.h"
#include "moviewriter/MovieWriter.h"
#include "platform/movie/MoviePainter.h"
#include "platform/movie/Records.h"
#include "support/MovieBytes.h"

#include <QPainter>
#include <QTest>

using namespace moviebytes;

// A blue square, exported and placed by name.
static const QByteArray plainFile =
    hex("46 57 53 09 5C 00 00 00 60 00 3E 80 00 3E 80 00 18 01 00 44 11 08 00 00 00 43 02 FF FF FF"
        "9C 00 01 00 58 00 64 00 01 90 00 01 00 33 66 CC 00 10 13 C8 C8 39 59 07 24 E0 E5 9C 00 00"
        "0B 13 01 00 01 00 53 71 75 61 72 65 00 8D 06 26 01 00 01 00 16 96 12 C0 62 6F 78 00"
        "40 00 00 00");
// Has to hold the same movie as plainFile, because its row is checked against the same stage,
// names and pixels.
static const QByteArray lzmaFile = hex(
    "5a57530d5c000000590000005d0000800000300003c616bbcb1d6ca025e22bd407c25fe1d38298c7daf401cd20cea763ae55a78b"
    "e4cc0978"
    "2270131b315ba7638e147bc7398c47e17078723ce96c3d48e665ea100272830cf8d224f317c57eb100acb06780ffa99c4000");

static QImage drawn(const movie::Movie& movie)
{
    QImage image(100, 100, QImage::Format_RGB32);
    image.fill(Qt::white);
    QPainter painter(&image);
    movie::paint(painter, movie, movie::mainTimeline);
    return image;
}

// Curves come back in other pieces, which may change a smoothed pixel by a trace.
static int largestDifference(const QImage& one, const QImage& other)
{
    // Compares grey values only, so two colours of equal grey count as alike. The other image must
    // be at least as large as the first.
    int largest = 0;
    for (int y = 0; y < one.height(); ++y) {
        for (int x = 0; x < one.width(); ++x)
            largest = std::max(largest, std::abs(qGray(one.pixel(x, y)) - qGray(other.pixel(x, y))));
    }
    return largest;
}

static movie::Shape squareShape()
{
    movie::FilledPath fill;
    fill.fill.color = qRgb(200, 30, 30);
    fill.path.addRect(0, 0, 20, 20);
    movie::StrokedPath stroke;
    // The circle brings curves into the written file, beside the straight edges of the square.
    stroke.path.addEllipse(2, 2, 16, 16);
    stroke.line.width = 1.5;
    return {{{{fill}, {stroke}}}};
}

// A bit of everything that the writer can write.
static movie::Movie sample()
{
    movie::MovieBuilder builder;
    movie::Instance square;
    square.character = builder.add(squareShape());
    // The copy keeps the character number, so both frames show the same shape and differ in matrix
    // and alpha alone.
    movie::Instance moved = square;
    moved.matrix.translate(30, 0);
    moved.color.multiply[3] = 0.5;
    QImage image(3, 2, QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::green);
    movie::Instance picture;
    picture.character = builder.add(image);
    picture.name = "picture";
    movie::Font font;
    font.name = "Arial";
    movie::TextField field;
    field.font = builder.add(font);
    field.bounds = QRectF(0, 0, 50, 20);
    // The fractions lie outside ASCII, so a wrong text encoding would show when the field is read
    // back.
    field.text = QStringLiteral("½ + ½");
    movie::Instance text;
    text.character = builder.add(field);
    text.name = "label";
    builder.exportSymbol(
        "lid", builder.addSprite({{"closed", {square, picture}}, {"open", {moved, picture, text}}}));
    return builder.finish();
}

class MovieReaderTest : public QObject
{
    Q_OBJECT
private slots:
    void plainAndPackedFiles_data();
    void plainAndPackedFiles();
    void theFirstBackgroundCounts();
    void writtenMovieReadsBack();
    void damagedFiles_data();
    void damagedFiles();
    void everyTruncationAndManyWrongBytesAreSurvived();
    void hugeMoviesInSmallFiles_data();
    void hugeMoviesInSmallFiles();
    void aPictureThatDoesNotFitIsLeftOutAlone();
};

void MovieReaderTest::plainAndPackedFiles_data()
{
    QTest::addColumn<QByteArray>("file");
    QTest::newRow("plain") << plainFile;
    // The first eight bytes stay unpacked, with C in place of F as the first letter. The length
    // among them is still that of the unpacked file. mid(4) drops the length that qCompress() puts
    // in front.
    QTest::newRow("zlib") << "C" + plainFile.mid(1, 7) + qCompress(plainFile.mid(8)).mid(4);
    QTest::newRow("lzma") << lzmaFile;
    QTest::newRow("bytes after the end") << plainFile + "rubbish";
}

void MovieReaderTest::plainAndPackedFiles()
{
    QFETCH(QByteArray, file);
    const auto movie = movie::readMovie(file);
    QVERIFY(movie);
    QCOMPARE(movie->stage, QRectF(0, 0, 100, 100));
    QCOMPARE(movie->frameRate, 24.0);
    QCOMPARE(movie->exportedNames, QStringList{"Square"});
    QCOMPARE(movie->timeline.frames.size(), 1);
    QCOMPARE(movie->timeline.instances.value(0).name, QString("box"));
    const QImage image = drawn(*movie);
    // The square covers pixels 30 to 69, so these four points catch a shift by one pixel at either
    // corner.
    QCOMPARE(QColor(image.pixel(30, 30)), QColor("#3366CC"));
    QCOMPARE(QColor(image.pixel(69, 69)), QColor("#3366CC"));
    QCOMPARE(QColor(image.pixel(70, 69)), QColor(Qt::white));
    QCOMPARE(QColor(image.pixel(29, 30)), QColor(Qt::white));
}

void MovieReaderTest::theFirstBackgroundCounts()
{
    // The second background comes in a later frame and must not replace the red.
    const auto movie = movie::readMovie(
        file(tag(9, hex("ff0000")) + showFrame + tag(9, hex("0000ff")) + showFrame + tag(0, {})));
    QVERIFY(movie);
    QCOMPARE(QColor(movie->background), QColor(Qt::red));
}

void MovieReaderTest::writtenMovieReadsBack()
{
    const movie::Movie written = sample();
    const auto read = movie::readMovie(movie::writeMovie(written));
    // QVERIFY leaves the test on failure, so the result is not used below unless there is one.
    QVERIFY(read);
    QCOMPARE(read->exportedNames, written.exportedNames);
    const auto* lid = read->timelineOf(read->symbols["lid"]);
    QVERIFY(lid);
    QCOMPARE(lid->frameOf("open"), 1);
    QCOMPARE(lid->frameOf("ajar"), -1);
    // A frame lists what it shows as indexes into the instances of the whole timeline, hence the
    // two steps.
    const auto instance = [&](int frame, int number) {
        return lid->instances[lid->frames[frame].shown[number]];
    };
    QCOMPARE(instance(1, 0).matrix.dx(), 30.0);
    QCOMPARE(instance(1, 0).color.multiply[3], 0.5);
    // The square was moved and faded between the frames, yet it must count as the same instance,
    // not as one that was removed and placed anew.
    QCOMPARE(instance(1, 0).birth, instance(0, 0).birth);
    QCOMPARE(instance(1, 2).name, QString("label"));
    const auto* field = read->find<movie::TextField>(instance(1, 2).character);
    QVERIFY(field);
    QCOMPARE(field->text, QStringLiteral("½ + ½"));
    const int difference = largestDifference(drawn(*read), drawn(written));
    // Out of 255 levels of grey, a trace is allowed but no shifted or lost part.
    QVERIFY2(difference < 8, qPrintable(QString::number(difference)));
}

void MovieReaderTest::damagedFiles_data()
{
    QTest::addColumn<QByteArray>("file");
    QTest::newRow("empty") << QByteArray();
    QTest::newRow("other signature") << "GIF" + plainFile.mid(3);
    QTest::newRow("version 0") << "FWS" + u8(0) + plainFile.mid(4);
    QTest::newRow("header only") << plainFile.left(8);
    // The signature promises packed data, but plain bytes follow.
    QTest::newRow("no zlib stream") << "C" + plainFile.mid(1);
    // The shape's tag begins at byte 30 and runs to 60, so its header is whole and its content is
    // cut.
    QTest::newRow("breaks off in its first shape") << plainFile.left(50);
}

void MovieReaderTest::damagedFiles()
{
    QFETCH(QByteArray, file);
    const auto movie = movie::readMovie(file);
    QVERIFY(!movie);
    QCOMPARE(movie.error().kind, Error::Kind::Damaged);
}

void MovieReaderTest::everyTruncationAndManyWrongBytesAreSurvived()
{
    // Without packing, a changed byte reaches the reader of the tags; in a packed file the
    // unpacking would refuse most of them first.
    const QByteArray whole = movie::writeMovie(sample(), movie::Packing::None);
    // The result is left unchecked, since some damage still leaves a readable movie. Such a movie
    // is painted too, because wrong values may only matter there.
    const auto tryOut = [](const QByteArray& file) {
        if (const auto movie = movie::readMovie(file))
            drawn(*movie);
    };
    for (qsizetype length = 0; length < whole.size(); ++length)
        tryOut(whole.left(length));
    // Starts after the signature, version and length. Each round damages one byte in a fresh copy,
    // so faults do not add up.
    for (qsizetype at = 8; at < whole.size(); ++at) {
        for (const char wrong : {'\0', '\x7f', '\xff'}) {
            QByteArray damaged = whole;
            damaged[at] = wrong;
            tryOut(damaged);
        }
    }
}

void MovieReaderTest::hugeMoviesInSmallFiles_data()
{
    QTest::addColumn<QByteArray>("tags");
    const auto sprite = [](int id, const QByteArray& tags) {
        return tag(39, u16(id) + u16(1) + tags + showFrame + tag(0, {}));
    };
    const QByteArray square = shape(1, "01 00ff0000ff 00", box(0, 0, 200, 200, 1));
    // Sprite 1 holds itself twice, so following it without a limit would double the work at each
    // level and never end.
    QTest::newRow("a sprite in itself")
        << sprite(1, place(1, 1, matrix(0, 0)) + place(1, 2, matrix(0, 0))) + place(1, 1, matrix(0, 0));

    QByteArray multiplied = square;
    // Each of the twelve sprites holds the one before it ten times. Sprite 13 thus stands for 10
    // to the power of 12 squares, in a file of a few kilobytes.
    for (int id = 2; id < 14; ++id) {
        QByteArray ten;
        for (int depth = 1; depth <= 10; ++depth)
            ten += place(id - 1, depth, matrix(depth, 0));
        multiplied += sprite(id, ten);
    }
    QTest::newRow("sprites that multiply") << multiplied + place(13, 1, matrix(0, 0));
    // Setting aside memory by the stated size would take about 17 gigabytes at four bytes a pixel,
    // for data that unpacks to 1000 bytes.
    QTest::newRow("a picture of four thousand million pixels")
        << tag(36, u16(1) + u8(5) + u16(65535) + u16(65535) + qCompress(QByteArray(1000, 'x')).mid(4));
    // Index and advance are both given zero bits, so a glyph takes no room in the file: a count
    // byte of ff stands for 255 glyphs without any data after it.
    QTest::newRow("glyphs without bits")
        << tag(10, u16(1) + u16(2) + hex("00 00")) +
               tag(11, u16(2) + rect(0, 0, 0, 0) + matrix(0, 0) + hex("00 00 88") + u16(1) + u16(200) +
                           QByteArray(2'000'000, '\xff'));
    // Each frame adds one instance to those already there. Full lists for all 19,999 frames would
    // come to about 200 million entries.
    QTest::newRow("frames of many instances") << [] {
        QByteArray tags;
        for (int depth = 1; depth < 20'000; ++depth)
            tags += place(1, depth, matrix(0, 0)) + showFrame;
        return tags;
    }();
}

void MovieReaderTest::hugeMoviesInSmallFiles()
{
    QFETCH(QByteArray, tags);
    // Read in bounded time and memory; whether such a file is refused or drawn in part is all the same.
    if (const auto movie = movie::readMovie(file(tags + showFrame + tag(0, {}))))
        drawn(*movie);
    else
        QVERIFY(!movie.error().message.isEmpty());
}

void MovieReaderTest::aPictureThatDoesNotFitIsLeftOutAlone()
{
    const auto picture = [](int id, int side) {
        // The 16 bytes are four pixels, just enough for a side of 2 and far too few for 65535.
        return tag(36, u16(id) + u8(5) + u16(side) + u16(side) + qCompress(QByteArray(16, '\xff')).mid(4));
    };
    const auto movie = movie::readMovie(file(picture(1, 65535) + picture(2, 2) + showFrame + tag(0, {})));
    QVERIFY(movie);
    QVERIFY(!movie->find<QImage>(1));
    QVERIFY(movie->find<QImage>(2));

    // Twenty photos of 12 million pixels fit, 240 million in all. The next request, for 32
    // million, is refused, but it must use up nothing: the smaller one after it still fits, and
    // the budget does not count as exceeded.
    movie::Budget budget;
    for (int photo = 1; photo <= 20; ++photo)
        QVERIFY2(budget.takePixels(4000 * 3000), qPrintable(QString::number(photo)));
    QVERIFY(!budget.takePixels(8000 * 4000));
    QVERIFY(budget.takePixels(1280 * 752));
    QVERIFY(!budget.isExceeded());
}

QTEST_MAIN(MovieReaderTest)
#include "MovieReaderTest.moc"

#include "storage/StoreFile.h"

#include <QSet>
#include <QtEndian>
#include <algorithm>
#include <array>

namespace storage {

// All that there can be, the usual one first.
static constexpr qint64 PAGE_SIZES[] = {4096, 1024, 2048, 512, 8192, 16384, 32768, 65536};

// Takes numbers and pieces from the front of some bytes.
struct Reader
{
    QByteArrayView rest;
    bool isWhole = true; // until more is asked for than there is

    QByteArrayView take(quint64 size)
    {
        isWhole = isWhole && size <= quint64(rest.size());
        const QByteArrayView taken = isWhole ? rest.first(qsizetype(size)) : QByteArrayView();
        rest = rest.sliced(taken.size());
        return taken;
    }

    template <typename T>
    T number()
    {
        const QByteArrayView bytes = take(sizeof(T));
        return isWhole ? qFromBigEndian<T>(bytes.data()) : T();
    }

    // Seven bits in each byte, and the last of nine gives eight.
    quint64 packedNumber()
    {
        quint64 number = 0;
        for (int index = 0; index < 8; ++index) {
            const auto byte = this->number<quint8>();
            number = number << 7 | (byte & 0x7f);
            if (byte < 0x80)
                return number;
        }
        return number << 8 | this->number<quint8>();
    }
};

StoreFile::StoreFile(const QString& path)
    : m_file(path)
{
    m_file.open(QFile::ReadOnly);
}

void StoreFile::readAs(qint64 pageSize)
{
    m_pageSize = pageSize;
    m_newerPages.clear();
    readJournal(m_file.fileName() + "-wal");
    m_pages = (m_file.size() + pageSize - 1) / pageSize;
    for (const qint64 number : m_newerPages.keys())
        m_pages = std::max(m_pages, number);
}

// Of any other damage in the file's first bytes SQLite tells by itself.
static bool isOfLaterFormat(const QByteArray& header)
{
    constexpr qsizetype whoMayWrite = 18, schema = 47;
    return header.size() > schema && (quint8(header[whoMayWrite]) > 2 || quint8(header[schema]) > 4);
}

bool StoreFile::isMisunderstood()
{
    if (!m_file.isOpen())
        return false;
    m_file.seek(0);
    if (isOfLaterFormat(m_file.read(100)))
        return true;
    for (const qint64 size : PAGE_SIZES) {
        readAs(size);
        if (m_isJournalBroken || !m_newerPages.isEmpty())
            return m_isJournalBroken || m_file.size() == 0;
    }
    return false;
}

using Sum = std::pair<quint32, quint32>;

// The sum over some bytes that goes on from the one before them, counted as this device reads numbers.
static Sum addedUp(Sum sum, QByteArrayView bytes)
{
    const auto word = [&](qsizetype at) { return qFromUnaligned<quint32>(bytes.data() + at); };
    for (qsizetype at = 0; at < bytes.size(); at += 8) {
        sum.first += word(at) + sum.second;
        sum.second += word(at + 4) + sum.first;
    }
    return sum;
}

// A page as the journal holds it.
struct Frame
{
    qint64 number;
    bool isEnd;        // of its transaction
    bool followsBreak; // SQLite takes it for the rest of earlier times
    QByteArray page;
};

// Each has a sum that goes on from the last one's, and the mark of these times. Those where either is wrong
// are passed over.
static QList<Frame> framesOf(QFile& journal, qint64 pageSize)
{
    const QByteArray header = journal.read(32);
    Reader start{header};
    const QByteArrayView about = start.take(24);
    Sum last{start.number<quint32>(), start.number<quint32>()};
    bool isBroken = !start.isWhole || addedUp({}, about) != last;
    QByteArray mark = isBroken ? QByteArray() : header.mid(16, 8);
    QList<Frame> frames;
    while (true) {
        const QByteArray frame = journal.read(24 + pageSize);
        Reader next{frame};
        const auto number = next.number<quint32>();
        const bool isEnd = next.number<quint32>() != 0;
        const QByteArray itsMark = next.take(8).toByteArray();
        const Sum stored{next.number<quint32>(), next.number<quint32>()};
        const QByteArrayView page = next.take(pageSize);
        if (!next.isWhole)
            return frames;
        mark = mark.isEmpty() ? itsMark : mark;
        const Sum sum = addedUp(addedUp(last, QByteArrayView(frame).first(8)), page);
        last = stored;
        if (itsMark == mark && sum == stored)
            frames.append({number, isEnd, isBroken, page.toByteArray()});
        else
            isBroken = true;
    }
}

// A transaction is begun only once the one before is on the disk. So the last one may just have been cut off,
// but whatever is broken before it is damage.
void StoreFile::readJournal(const QString& path)
{
    QFile journal(path);
    if (!journal.open(QFile::ReadOnly))
        return;
    const QList<Frame> frames = framesOf(journal, m_pageSize);
    qsizetype known = 0;    // how many belong to the transactions that SQLite finds
    qsizetype finished = 0; // to all of them
    qsizetype certain = 0;  // to all but the last
    for (qsizetype index = 0; index < frames.size(); ++index) {
        if (!frames[index].isEnd)
            continue;
        certain = std::exchange(finished, index + 1);
        known = frames[index].followsBreak ? known : finished;
    }
    m_isJournalBroken = certain > known;
    for (const Frame& frame : frames.first(std::max(certain, known)))
        m_newerPages[frame.number] = frame.page;
}

QByteArray StoreFile::page(qint64 number)
{
    if (const auto newer = m_newerPages.constFind(number); newer != m_newerPages.cend())
        return *newer;
    m_file.seek((number - 1) * m_pageSize);
    return m_file.read(m_pageSize);
}

// Keys rise within a page. One that does not is wrong, and gets a place between its neighbours.
static void correctKeys(StoreFile::Rows& rows)
{
    for (qsizetype index = 1; index + 1 < rows.size(); ++index) {
        const qint64 before = rows[index - 1].key;
        const qint64 after = rows[index + 1].key;
        if (before < after - 1 && (rows[index].key <= before || rows[index].key >= after))
            rows[index].key = before + 1;
    }
}

Result<QList<StoreFile::Rows>> StoreFile::pages()
{
    if (!m_file.isOpen())
        return failure(Error::Kind::Unavailable, "The damaged results store cannot be read.");
    QList<Rows> best;
    qsizetype most = 0;
    for (const qint64 size : PAGE_SIZES) {
        readAs(size);
        QList<Rows> pages;
        qsizetype count = 0;
        for (qint64 number = 2; number <= m_pages; ++number) { // the first holds the schema
            pages << rowsOf(page(number));
            correctKeys(pages.last());
            count += pages.last().size();
        }
        if (count > most) {
            most = count;
            best = pages;
        }
    }
    if (m_file.error() != QFile::NoError)
        return failure(Error::Kind::Unavailable, "The damaged results store cannot be read to its end.");
    return best;
}

// Behind eight bytes, of which two tell their count, stand the places of the rows. Damage may name one many
// times, also where a page of another size would begin.
StoreFile::Rows StoreFile::rowsOf(const QByteArray& page)
{
    Reader places{page};
    places.take(3);
    const int count = places.number<quint16>();
    places.take(3);
    Rows rows;
    QSet<quint16> known;
    for (int index = 0; index < count && places.isWhole; ++index) {
        const auto place = places.number<quint16>();
        if (known.contains(place))
            continue;
        known << place;
        if (auto row = rowAt(page, place))
            rows << *std::move(row);
    }
    // Then their order is damaged, and the keys alone tell it.
    if (known.size() < count)
        std::ranges::stable_sort(rows, {}, &Row::key);
    return rows;
}

// How many bytes of a row lie in its own page; the rest follows in others.
static qint64 ownPart(qint64 size, qint64 pageSize)
{
    const qint64 most = pageSize - 35;
    const qint64 least = (pageSize - 12) * 32 / 255 - 23;
    if (size <= most)
        return size;
    const qint64 part = least + (size - least) % (pageSize - 4);
    return part <= most ? part : least;
}

static QVariant valueOf(quint64 type, Reader& content)
{
    constexpr quint64 firstText = 12;
    constexpr std::array sizes{0, 1, 2, 3, 4, 6, 8};
    if (type >= firstText) // bytes, too, since the store holds nothing but texts and numbers
        return QString::fromUtf8(content.take((type - firstText) / 2));
    if (type == 0)
        return {};
    if (type == 8 || type == 9)
        return qint64(type - 8);
    if (type == 7)
        return content.number<double>();
    if (type >= sizes.size()) {
        content.isWhole = false; // there is no such type
        return {};
    }
    const QByteArrayView bytes = content.take(sizes[type]);
    qint64 number = !bytes.isEmpty() && bytes.front() < 0 ? -1 : 0;
    for (const char byte : bytes)
        number = number << 8 | quint8(byte);
    return number;
}

// The types of all values, then the values. They must fill the row exactly.
static std::optional<QVariantList> valuesOf(QByteArrayView row)
{
    Reader content{row};
    const quint64 headerSize = content.packedNumber();
    const quint64 sizeOfSize = row.size() - content.rest.size();
    if (headerSize < sizeOfSize)
        return {};
    Reader types{content.take(headerSize - sizeOfSize)};
    QVariantList values;
    while (content.isWhole && types.isWhole && !types.rest.isEmpty())
        values << valueOf(types.packedNumber(), content);
    if (!content.isWhole || !types.isWhole || !content.rest.isEmpty())
        return {};
    return values;
}

std::optional<StoreFile::Row> StoreFile::rowAt(const QByteArray& page, quint16 place)
{
    Reader cell{page};
    cell.take(place);
    const quint64 size = cell.packedNumber();
    const auto key = qint64(cell.packedNumber());
    if (!cell.isWhole || size == 0 || size > quint64(m_pages * m_pageSize))
        return {};
    QByteArray content = cell.take(ownPart(qint64(size), m_pageSize)).toByteArray();
    if (const qint64 missing = qint64(size) - content.size(); missing > 0)
        content += overflow(cell.number<quint32>(), missing);
    const auto values = cell.isWhole ? valuesOf(content) : std::nullopt;
    // In the place of the key there is nothing, and something behind it.
    if (!values || values->size() < 2 || !values->first().isNull())
        return {};
    return Row{key, values->mid(1)};
}

QByteArray StoreFile::overflow(quint32 number, qint64 size)
{
    QByteArray content;
    while (content.size() < size && number > 0 && number <= m_pages) {
        const QByteArray bytes = page(number);
        Reader page{bytes};
        number = page.number<quint32>();
        content += page.rest.first(std::min<qint64>(page.rest.size(), size - content.size())).toByteArray();
    }
    return content;
}

} // namespace storage

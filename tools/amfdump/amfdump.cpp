// Prints an AMF 3 value, or a whole remoting packet, as JSON.
//
// A typed object names its class in "$class". Dates are ISO 8601 texts in UTC, byte arrays Base64, undefined
// is null, and numbers that JSON lacks are the texts "NaN", "Infinity" and "-Infinity".

#include "platform/amf/Amf.h"
#include "platform/amf/Packet.h"

#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>
#include <cmath>
#include <cstdio>
#include <functional>

// Turns values into JSON. Few bytes can stand for very many values, by references to the same ones: past a
// generous size, a list or object printed before is given as {"$ref": where}, where being its JSON pointer.
class Printer
{
public:
    // The path is the JSON pointer of the place where the result will stand. It must match the
    // real place, since later references quote it.
    QJsonValue print(const QVariant& value, const QString& path);
    QJsonObject print(const amf::Packet& packet);

private:
    // Takes the content as a function, so that nothing below a container is visited when a
    // reference is printed instead.
    QJsonValue printContainer(const void* identity, const QString& path,
                              const std::function<QJsonValue()>& content);
    QJsonArray printItems(const QVariantList& items, const QString& path);
    QJsonObject printMembers(const QVariantMap& members, const QString& path);
    QJsonObject printRecord(const amf::Record& record, const QString& path);

    // Counted in values, simple ones included, and not in bytes or characters.
    static constexpr int GenerousSize = 20'000;
    int m_printed = 0;
    // Where each container was first printed, by its address. The addresses mean something only
    // while the printed value lives, so callers keep it until printing is done.
    QHash<const void*, QString> m_paths;
};

// QJsonDocument would write these special numbers as null, which could not be told from a missing
// value.
static QJsonValue printNumber(double number)
{
    if (std::isnan(number))
        return "NaN";
    if (std::isinf(number))
        return number > 0 ? "Infinity" : "-Infinity";
    return number;
}

static QString below(const QString& path, QString name)
{
    // The tilde must be escaped first: "a/b~c" becomes "a~1b~0c". The other way round, the tilde
    // of a fresh "~1" would be escaped again, giving "~01".
    return path + u'/' + name.replace(u'~', "~0").replace(u'/', "~1");
}

QJsonValue Printer::print(const QVariant& value, const QString& path)
{
    ++m_printed;
    if (amf::isNone(value))
        return QJsonValue::Null;
    // Records are held by a pointer type of their own that has no case in the switch, so they are
    // looked for before it.
    if (const auto record = value.value<amf::RecordPointer>())
        return printContainer(record.get(), path, [&] { return printRecord(*record, path); });
    switch (value.typeId()) {
    case QMetaType::Double:
        return printNumber(value.toDouble());
    case QMetaType::QDateTime:
        return value.toDateTime().toUTC().toString(Qt::ISODateWithMs);
    case QMetaType::QByteArray:
        return QString::fromLatin1(value.toByteArray().toBase64());
    case QMetaType::QVariantList: {
        const QVariantList items = value.toList();
        // Copies of a QVariantList share their storage until one is changed, so the address of the
        // items is the same wherever the same list is referred to.
        return printContainer(items.constData(), path, [&] { return printItems(items, path); });
    }
    case QMetaType::QVariantMap: {
        const QVariantMap members = value.toMap();
        // A map offers no address of its storage, so that of its first value stands for it; shared
        // copies have it in common. An empty map has no first value, gets null and is always
        // printed in full.
        const void* identity = members.isEmpty() ? nullptr : &*members.constBegin();
        return printContainer(identity, path, [&] { return printMembers(members, path); });
    }
    default:
        return QJsonValue::fromVariant(value);
    }
}

QJsonValue Printer::printContainer(const void* identity, const QString& path,
                                   const std::function<QJsonValue()>& content)
{
    // Up to 20'000 values, repeated containers are written out again. A record that held itself
    // would be unrolled until the count passes that size and would then end in a "$ref".
    if (identity && m_printed > GenerousSize && m_paths.contains(identity))
        return QJsonObject{{"$ref", m_paths.value(identity)}};
    // Noted before the content is printed, so that a reference from inside the container finds it
    // too. The first path is kept, and it is noted even below the limit, because later references
    // may need it.
    if (identity && !m_paths.contains(identity))
        m_paths.insert(identity, path);
    return content();
}

QJsonArray Printer::printItems(const QVariantList& items, const QString& path)
{
    QJsonArray array;
    // The size before appending is the index of the new item: the first one below "#" gets "#/0".
    for (const QVariant& item : items)
        array.append(print(item, below(path, QString::number(array.size()))));
    return array;
}

QJsonObject Printer::printMembers(const QVariantMap& members, const QString& path)
{
    QJsonObject object;
    for (auto member = members.begin(); member != members.end(); ++member)
        object.insert(member.key(), print(*member, below(path, member.key())));
    return object;
}

QJsonObject Printer::printRecord(const amf::Record& record, const QString& path)
{
    // QJsonObject keeps its keys sorted, so the members come out by name and not in the order of
    // the record.
    QJsonObject object{{"$class", record.alias()}};
    for (const QString& name : record.memberNames())
        object.insert(name, print(record.member(name), below(path, name)));
    return object;
}

// Headers and messages share one count and one set of paths, so a body may refer to a container
// first printed in a header, such as "#/headers/0/value".
QJsonObject Printer::print(const amf::Packet& packet)
{
    QJsonArray headers;
    for (const amf::Header& header : packet.headers) {
        const QString path = QStringLiteral("#/headers/%1/value").arg(headers.size());
        headers.append(QJsonObject{{"name", header.name},
                                   {"mustUnderstand", header.mustUnderstand},
                                   {"value", print(header.value, path)}});
    }
    QJsonArray messages;
    for (const amf::Message& message : packet.messages) {
        const QString path = QStringLiteral("#/messages/%1/body").arg(messages.size());
        messages.append(QJsonObject{
            {"target", message.target}, {"response", message.response}, {"body", print(message.body, path)}});
    }
    return {{"version", packet.version}, {"headers", headers}, {"messages", messages}};
}

// A packet begins with a zero byte; an AMF 3 value that does is "undefined" and has no second byte.
static Result<QJsonValue> read(const QByteArray& bytes)
{
    if (bytes.size() > 1 && bytes.front() == 0)
        return amf::readPacket(bytes).map(
            [](const amf::Packet& packet) { return QJsonValue(Printer().print(packet)); });

    qsizetype length = 0;
    const Result<QVariant> value = amf::decode(bytes, &length);
    if (!value)
        return tl::unexpected(value.error());
    // One file holds one value. If it has 3 bytes and the value takes 2, the error names byte 2.
    if (length < bytes.size())
        return failure(Error::Kind::Damaged,
                       QStringLiteral("More bytes follow the value (at byte %1)").arg(length));
    return Printer().print(*value, "#");
}

// QJsonDocument holds only arrays and objects, so the value is printed as an array's only item.
static QByteArray textOf(const QJsonValue& value)
{
    if (value.isObject())
        return QJsonDocument(value.toObject()).toJson();
    if (value.isArray())
        return QJsonDocument(value.toArray()).toJson();
    // For true, the compact array is "[true]"; cutting one character off each end leaves "true".
    // The line end is added because the compact form has none, unlike the indented form above.
    return QJsonDocument(QJsonArray{value}).toJson(QJsonDocument::Compact).chopped(1).mid(1) + '\n';
}

// Returns the exit code, so that main can report and leave in one statement.
static int fail(const QString& message)
{
    fprintf(stderr, "amfdump: %s\n", qPrintable(message));
    return 1;
}

int main(int argc, char** argv)
{
    if (argc != 2)
        return fail(QStringLiteral("usage: amfdump FILE"));
    const QString name = QString::fromLocal8Bit(argv[1]);
    QFile file(name);
    if (!file.open(QIODevice::ReadOnly))
        return fail(QStringLiteral("%1: %2").arg(name, file.errorString()));
    const Result<QJsonValue> value = read(file.readAll());
    if (!value)
        return fail(QStringLiteral("%1: %2").arg(name, value.error().message));
    const QByteArray text = textOf(*value);
    // Written by length, straight from the UTF-8 bytes that QJsonDocument makes.
    fwrite(text.constData(), 1, size_t(text.size()), stdout);
    return 0;
}

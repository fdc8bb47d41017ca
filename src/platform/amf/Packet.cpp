/*
 * Turns packets into bytes and back, and on top of that makes calls, results and faults. Writing
 * puts a length before each text and block; bodyOf() marks each value as AMF 3 inside the AMF 0
 * frame. Reading runs in the same order over one Input, whose first error makes the whole packet
 * fail. readAnswer() then picks the first message whose target ends in a known ending.
 */
#include "platform/amf/Packet.h"

#include "platform/amf/Reader0.h"
#include "platform/amf/Writer3.h"

namespace amf {

static constexpr quint32 UnknownLength = 0xFFFFFFFF;
static const QString ResultEnding = QStringLiteral("/onResult");
static const QString FaultEnding = QStringLiteral("/onStatus");

template <typename Number>
static void append(QByteArray& output, Number number)
{
    char buffer[sizeof number];
    qToBigEndian(number, buffer);
    output.append(buffer, sizeof buffer);
}

static void appendText(QByteArray& output, const QString& text)
{
    // The length has 16 bits, so the bytes are cut to 65535 before they are counted, and both stay
    // in step.
    const QByteArray bytes = text.toUtf8().left(0xFFFF);
    append(output, quint16(bytes.size()));
    output.append(bytes);
}

// Everything but the list of arguments is an AMF 3 value. One writer serves the body, as its tables do.
static QByteArray bodyOf(const QVariant& body, bool isCall)
{
    QByteArray output;
    Writer3 writer(output);
    const auto appendValue = [&](const QVariant& value) {
        output.append(char(Marker0::Amf3));
        writer.value(value);
    };
    if (!isCall) {
        appendValue(body);
        return output;
    }
    const QVariantList arguments = toList(body);
    // Two arguments begin with 0A 00 00 00 02, then each has its own Amf3 marker.
    output.append(char(Marker0::StrictArray));
    append(output, quint32(arguments.size()));
    for (const QVariant& argument : arguments)
        appendValue(argument);
    return output;
}

static void appendBlock(QByteArray& output, const QByteArray& block)
{
    // The block is built apart because its length goes first.
    append(output, quint32(block.size()));
    output.append(block);
}

QByteArray writePacket(const Packet& packet)
{
    QByteArray output;
    append(output, quint16(packet.version));
    append(output, quint16(packet.headers.size()));
    for (const Header& header : packet.headers) {
        appendText(output, header.name);
        output.append(char(header.mustUnderstand));
        appendBlock(output, bodyOf(header.value, false));
    }
    append(output, quint16(packet.messages.size()));
    for (const Message& message : packet.messages) {
        appendText(output, message.target);
        appendText(output, message.response.isEmpty() ? QStringLiteral("null") : message.response);
        // The response decides the form: with one, the body is written as a list of arguments,
        // without one as a single value.
        appendBlock(output, bodyOf(message.body, !message.response.isEmpty()));
    }
    return output;
}

static QString readText(Input& input)
{
    return input.text(input.number<quint16>());
}

// A value after its stated length, with reference tables of its own.
static QVariant readBlock(Input& input)
{
    const quint32 length = input.number<quint32>();
    const qsizetype start = input.position();
    const QVariant value = Reader0(input).value();
    // The length is checked only after reading, as the value finds its own end; a wrong one would
    // put the next header or message out of step.
    if (length != UnknownLength && input.position() - start != length)
        input.fail(QStringLiteral("A value does not have its stated length"));
    return value;
}

Result<Packet> readPacket(const QByteArray& bytes)
{
    Input input(bytes);
    Packet packet;
    // Any version other than 3 is taken as 0.
    packet.version = input.number<quint16>() == 3 ? 3 : 0;
    // A failed read yields zero, so the loop must look at the input too, or a large count would go
    // on adding empty headers.
    for (quint16 count = input.number<quint16>(); count > 0 && input.ok(); --count) {
        Header header;
        header.name = readText(input);
        header.mustUnderstand = input.byte() != 0;
        header.value = readBlock(input);
        packet.headers.append(header);
    }
    for (quint16 count = input.number<quint16>(); count > 0 && input.ok(); --count) {
        Message message;
        message.target = readText(input);
        message.response = readText(input);
        // Undoes what writePacket() puts for an empty response.
        if (message.response == u"null")
            message.response.clear();
        message.body = readBlock(input);
        packet.messages.append(message);
    }
    if (!input.ok())
        return tl::unexpected(input.error());
    return packet;
}

QByteArray writeCall(const QString& target, const QVariantList& arguments)
{
    return writePacket({.headers = {}, .messages = {{target, QStringLiteral("/1"), arguments}}});
}

static Fault readFault(const QVariant& body)
{
    const auto either = [&](const QString& newer, const QString& older) {
        // The older name counts only when the newer one gives an empty text.
        const QString text = toText(member(body, newer));
        return text.isEmpty() ? toText(member(body, older)) : text;
    };
    return {either("faultCode", "code"), either("faultString", "description"),
            either("faultDetail", "details")};
}

// They would change where and how further calls go out on the same connection; each call has its own.
static bool concernsLaterCalls(const Header& header)
{
    return QStringList{"AppendToGatewayUrl", "ReplaceGatewayUrl", "RequestPersistentHeader"}.contains(
        header.name);
}

Result<Answer> readAnswer(const QByteArray& bytes)
{
    const Result<Packet> packet = readPacket(bytes);
    if (!packet)
        return tl::unexpected(packet.error());
    for (const Header& header : packet->headers) {
        // An unknown header matters only when it must be understood; then the answer is refused
        // even if it holds a result.
        if (header.mustUnderstand && !concernsLaterCalls(header))
            return failure(Error::Kind::Refused,
                           QStringLiteral("The answer's header '%1' is not known").arg(header.name));
    }
    for (const Message& message : packet->messages) {
        if (message.target.endsWith(ResultEnding))
            return Answer{message.body, {}};
        if (message.target.endsWith(FaultEnding))
            return Answer{{}, readFault(message.body)};
    }
    return failure(Error::Kind::Damaged, QStringLiteral("The packet holds no answer"));
}

Message resultOf(const Message& call, const QVariant& result)
{
    // A call with response "/1" is answered to "/1/onResult". The empty response makes
    // writePacket() write the result as one value.
    return {call.response + ResultEnding, {}, result};
}

Message faultOf(const Message& call, const Fault& fault)
{
    return {call.response + FaultEnding,
            {},
            QVariantMap{{"faultCode", fault.code},
                        {"faultString", fault.description},
                        {"faultDetail", fault.details}}};
}

} // namespace amf

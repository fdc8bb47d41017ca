/*
 * Turns a bridge call into Base64 of pure ASCII JSON and back; a text that does not hold a method
 * name and an argument list gives no message.
 */
#include "webview/BridgeMessage.h"

#include "platform/values/Json.h"

#include <QJsonArray>
#include <QJsonObject>

namespace webview {

// Pages read the bytes as one character each, so all others are written as \uXXXX.
static QByteArray plainJson(const QJsonObject& json)
{
    QByteArray plain;
    for (const QChar character : QString::fromUtf8(QJsonDocument(json).toJson(QJsonDocument::Compact))) {
        if (character.unicode() < 128)
            plain += char(character.unicode());
        else
            plain += "\\u" + QByteArray::number(character.unicode(), 16).rightJustified(4, '0');
    }
    return plain;
}

QByteArray BridgeMessage::encoded() const
{
    QJsonObject json{{"method", method}, {"arguments", QJsonArray::fromVariantList(arguments)}};
    // Null leaves the key out, so the receiver can tell that no answer is wanted.
    if (!callBack.isNull())
        json["callBack"] = callBack;
    return plainJson(json).toBase64();
}

std::optional<BridgeMessage> BridgeMessage::decoded(const QByteArray& text)
{
    const auto bytes = QByteArray::fromBase64Encoding(text, QByteArray::AbortOnBase64DecodingErrors);
    const QJsonObject json = values::readJson(bytes.decoded).object();
    // A missing key reads as undefined and fails these tests like a wrong type.
    if (!bytes || !json["method"].isString() || !json["arguments"].isArray())
        return std::nullopt;
    BridgeMessage message{json["method"].toString(), json["arguments"].toArray().toVariantList()};
    if (json["callBack"].isString())
        message.callBack = json["callBack"].toString();
    return message;
}

} // namespace webview

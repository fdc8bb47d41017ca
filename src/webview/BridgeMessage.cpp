#include "webview/BridgeMessage.h"

#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace webview {

QByteArray BridgeMessage::encoded() const
{
    QJsonObject json{{"method", method}, {"arguments", QJsonArray::fromVariantList(arguments)}};
    if (!callBack.isNull())
        json["callBack"] = callBack;
    return QJsonDocument(json).toJson(QJsonDocument::Compact).toBase64();
}

std::optional<BridgeMessage> BridgeMessage::decoded(const QByteArray& text)
{
    const auto bytes = QByteArray::fromBase64Encoding(text, QByteArray::AbortOnBase64DecodingErrors);
    const QJsonObject json = QJsonDocument::fromJson(bytes.decoded).object();
    if (!bytes || !json["method"].isString() || !json["arguments"].isArray())
        return std::nullopt;
    BridgeMessage message{json["method"].toString(), json["arguments"].toArray().toVariantList()};
    if (json["callBack"].isString())
        message.callBack = json["callBack"].toString();
    return message;
}

} // namespace webview

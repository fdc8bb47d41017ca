#pragma once

#include <QVariant>
#include <optional>

namespace webview {

// One call between the application and a page, in either direction.
struct BridgeMessage
{
    QString method;
    QVariantList arguments = {}; // of JSON's types
    QString callBack = {};       // the method that wants the result; null when nobody does

    // What a sender calls the receiver of its answer.
    static QString answerTo(const QString& method) { return "[SWVMethod]" + method; }

    // As Base64 of JSON.
    QByteArray encoded() const;
    // None for a text that is no message.
    static std::optional<BridgeMessage> decoded(const QByteArray& text);
};

} // namespace webview

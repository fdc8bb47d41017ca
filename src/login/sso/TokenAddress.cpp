#include "login/sso/TokenAddress.h"

#include "app/logging/Log.h"
#include "platform/net/Address.h"

namespace login {

static constexpr int LongestPattern = 500;
static constexpr int LongestAddress = 16'000;

static QString withParameter(const QString& url, const QString& name, const QString& value)
{
    if (url.contains('?') && url.contains(name))
        return url;
    return url + (url.contains('?') ? '&' : '?') + name + '=' + value;
}

QString signInAddress(const QString& url, bool keepSignedIn, qint64 now)
{
    const QString answered = withParameter(url, "keepSignIn", keepSignedIn ? "true" : "false");
    return withParameter(answered, "timestamp", QString::number(now));
}

QString signOutAddress(const QVariantMap& settings, const QString& signInUrl, qint64 now)
{
    for (const QVariant& entry : settings.value("ButtonList").toList()) {
        const QVariantMap button = entry.toMap();
        if (button.value("url").toString() != signInUrl)
            continue;
        const QString signOut = button.value("signOut").toString();
        return signOut.isEmpty() ? QString() : withParameter(signOut, "timestamp", QString::number(now));
    }
    return {};
}

// Each %XX and %uXXXX becomes its character.
static QString decoded(const QUrl& address)
{
    QString text = address.toString(QUrl::FullyEncoded);
    // The address type does not know %uXXXX, and then takes every percent sign for a plain one.
    if (text.contains(u"%25u"))
        text.replace("%25", "%");
    QString result;
    for (qsizetype at = 0; at < text.size();) {
        const bool isLong = text.mid(at, 2) == u"%u";
        const QString digits = text.mid(at + (isLong ? 2 : 1), isLong ? 4 : 2);
        bool isCode = false;
        const ushort code = digits.toUShort(&isCode, 16);
        isCode &= text[at] == u'%' && digits.size() == (isLong ? 4 : 2);
        result += isCode ? QChar(code) : text[at];
        at += isCode ? (isLong ? 6 : 3) : 1;
    }
    return result;
}

static QString encoded(const QString& text)
{
    static const QString plain = QStringLiteral("*@_+-./");
    QString result;
    for (const QChar character : text) {
        const int code = character.unicode();
        if (code < 128 && (character.isLetterOrNumber() || plain.contains(character)))
            result += character;
        else if (code < 256)
            result += '%' + QString("%1").arg(code, 2, 16, QChar('0')).toUpper();
        else
            result += "%u" + QString("%1").arg(code, 4, 16, QChar('0')).toUpper();
    }
    return result;
}

static bool isTrusted(const QUrl& address)
{
    return app::isQAEnvironment() ? net::isWebAddress(address) : net::isSafeAddress(address);
}

TokenSearch::TokenSearch(const QString& pattern)
{
    if (!pattern.isEmpty() && pattern.size() <= LongestPattern)
        m_pattern = values::Pattern(pattern, values::Pattern::IgnoreCase);
    if (!m_pattern.isValid())
        app::error("The single sign-on settings hold no usable pattern");
}

QString TokenSearch::find(const QUrl& address) const
{
    if (!m_pattern.isValid() || !isTrusted(address))
        return {};
    const QString text = decoded(address);
    if (text.size() > LongestAddress)
        return {};
    const auto match = m_pattern.match(text);
    if (!match)
        return {};
    QString token = match->captures.value(0);
    if (const qsizetype end = token.indexOf('&', 1); end > 0)
        token.truncate(end);
    return token == u"&" ? QString() : encoded(token);
}

} // namespace login

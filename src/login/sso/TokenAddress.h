#pragma once

#include "platform/values/Pattern.h"

#include <QUrl>
#include <QVariant>

// The addresses by which an identity provider's pages and the application understand each other.
namespace login {

// The sign-in page with what it wants to know.
QString signInAddress(const QString& url, bool keepSignedIn, qint64 now);

// The sign-out page that the settings give beside a sign-in page; empty without one.
QString signOutAddress(const QVariantMap& settings, const QString& signInUrl, qint64 now);

// Finds the session token in the address of a page, by the pattern of the settings.
class TokenSearch
{
public:
    // The pattern comes from outside: one that is broken or very long finds nothing.
    explicit TokenSearch(const QString& pattern);

    // Empty when there is none. Looks only at addresses that nobody on the way could have read or made up:
    // https, and for the school's own service and for testers also http.
    QString find(const QUrl& address) const;

private:
    values::Pattern m_pattern;
};

} // namespace login

#pragma once

#include <QVariant>

namespace login {

// What is kept of a password: enough to recognise it, not to read it. Making and comparing take a good part
// of a second, on purpose.
struct PasswordHash
{
    QByteArray salt;
    QByteArray hash;
    int rounds = 0;

    static constexpr int UsualRounds = 200'000;
    static PasswordHash of(const QString& password, int rounds = UsualRounds);
    bool matches(const QString& password) const;

    // As members of a record in a preference file; a record without them gives a hash that matches nothing.
    static PasswordHash fromRecord(const QVariantMap& record);
    void writeTo(QVariantMap& record) const;
    static void removeFrom(QVariantMap& record);
};

} // namespace login

#include "login/services/PasswordHash.h"

#include <QPasswordDigestor>
#include <QRandomGenerator>

namespace login {

static constexpr int MostRounds =
    10 * PasswordHash::UsualRounds; // a damaged file must not keep the device busy for hours
static constexpr int HashLength = 32;

static const QString SaltMember = QStringLiteral("passwordSalt");
static const QString HashMember = QStringLiteral("passwordHash");
static const QString RoundsMember = QStringLiteral("passwordRounds");

static QByteArray derive(const QString& password, const QByteArray& salt, int rounds)
{
    return QPasswordDigestor::deriveKeyPbkdf2(QCryptographicHash::Sha256, password.toUtf8(), salt, rounds,
                                              HashLength);
}

PasswordHash PasswordHash::of(const QString& password, int rounds)
{
    std::array<quint32, 4> random;
    QRandomGenerator::system()->fillRange(random.data(), random.size());
    const QByteArray salt(reinterpret_cast<const char*>(random.data()), sizeof random);
    return {salt, derive(password, salt, rounds), rounds};
}

bool PasswordHash::matches(const QString& password) const
{
    if (hash.size() != HashLength || rounds <= 0 || rounds > MostRounds)
        return false;
    // Looks at every byte, so that the time taken tells nothing.
    const QByteArray given = derive(password, salt, rounds);
    int difference = 0;
    for (int i = 0; i < HashLength; ++i)
        difference |= given[i] ^ hash[i];
    return difference == 0;
}

PasswordHash PasswordHash::fromRecord(const QVariantMap& record)
{
    return {QByteArray::fromBase64(record.value(SaltMember).toString().toLatin1()),
            QByteArray::fromBase64(record.value(HashMember).toString().toLatin1()),
            record.value(RoundsMember).toInt()};
}

void PasswordHash::writeTo(QVariantMap& record) const
{
    record[SaltMember] = QString::fromLatin1(salt.toBase64());
    record[HashMember] = QString::fromLatin1(hash.toBase64());
    record[RoundsMember] = rounds;
}

void PasswordHash::removeFrom(QVariantMap& record)
{
    for (const QString& member : {SaltMember, HashMember, RoundsMember})
        record.remove(member);
}

} // namespace login

#pragma once

#include "platform/amf/Field.h"

#include <functional>

namespace amf {

// A struct whose members can be reached by their exact names. AMF_MEMBERS(Base, Member1, Member2…) lists
// them.
class Members
{
public:
    virtual ~Members() = default;

    virtual QStringList memberNames() const;
    bool hasMember(const QString& name) const;
    // Undefined (an invalid variant) when there is no such member.
    virtual QVariant member(const QString& name) const;
    // Converts the value to the member's type; false when there is no such member.
    virtual bool setMember(const QString& name, const QVariant& value);

protected:
    // Calls back with each member in turn, the base's first, until the visitor returns true.
    using Visitor = std::function<bool(const QString& name, const Field& field)>;
    virtual bool visitMembers(const Visitor&) { return false; }

    template <typename... Types>
    static bool visitEach(const Visitor& visitor, const QStringList& names, Types&... members)
    {
        qsizetype index = 0;
        return (visitor(names.at(index++), FieldOf<Types>(members)) || ...);
    }
};

// A typed object of the services: a struct with plain members, held by std::shared_ptr, known on the wire
// by its alias. A record describes itself in one line, members in the order they are written:
//
//     struct Profile : amf::Record
//     {
//         QString Name;
//         int Level = 0;
//         amf::List<std::shared_ptr<Badge>> Badges;
//         AMF_RECORD("Some.Package", Profile, amf::Record, Name, Level, Badges)
//     };
//
// Register it once with registerRecords<Profile>(), so that answers and stored files come back as it.
class Record : public Members
{
public:
    virtual QString alias() const = 0;
};

using RecordPointer = std::shared_ptr<Record>;

// A typed object whose alias nobody registered: any names, any values.
class Object : public Record
{
public:
    explicit Object(const QString& alias, const QVariantMap& initial = {})
        : members(initial)
        , m_alias(alias)
    {
    }

    QString alias() const override { return m_alias; }
    QStringList memberNames() const override { return members.keys(); }
    QVariant member(const QString& name) const override { return members.value(name); }
    bool setMember(const QString& name, const QVariant& value) override;

    QVariantMap members;

private:
    QString m_alias;
};

// What a list of loosely typed entries needs: reads a member of a record or of a map alike.
QVariant member(const QVariant& object, const QString& name);

using Factory = RecordPointer (*)();
void registerRecord(const QString& alias, Factory factory);
// A new record of that alias; an Object when the alias is not registered.
RecordPointer makeRecord(const QString& alias);

template <typename... Records>
void registerRecords()
{
    (registerRecord(Records().alias(), [] { return RecordPointer(std::make_shared<Records>()); }), ...);
}

} // namespace amf

#define AMF_MEMBERS(Base, ...)                                                                               \
    bool visitMembers([[maybe_unused]] const Visitor& visitor) override                                      \
    {                                                                                                        \
        static const QStringList names = QStringLiteral(#__VA_ARGS__).remove(u' ').split(u',');              \
        return Base::visitMembers(visitor) __VA_OPT__(|| visitEach(visitor, names, __VA_ARGS__));            \
    }

#define AMF_RECORD(package, Class, Base, ...)                                                                \
    QString alias() const override                                                                           \
    {                                                                                                        \
        static const QString name = QString::fromLatin1(package) + QStringLiteral("." #Class);               \
        return name;                                                                                         \
    }                                                                                                        \
    AMF_MEMBERS(Base __VA_OPT__(, ) __VA_ARGS__)

/*
 * Finds, reads and sets record members by name through visitMembers, and keeps a table from alias
 * to factory for making records. A lookup is a walk over the members, which a visitor ends by
 * returning true.
 */
#include "platform/amf/Record.h"

namespace amf {

// Reading a member does not change the object, but visiting serves both ways and so hands out references.
static Members& writable(const Members& members)
{
    return const_cast<Members&>(members);
}

QStringList Members::memberNames() const
{
    QStringList names;
    writable(*this).visitMembers([&](const QString& name, const Field&) {
        names.append(name);
        // False keeps the walk going, so that no name is left out.
        return false;
    });
    return names;
}

bool Members::hasMember(const QString& name) const
{
    return memberNames().contains(name);
}

QVariant Members::member(const QString& name) const
{
    QVariant value;
    writable(*this).visitMembers([&](const QString& candidate, const Field& field) {
        if (candidate != name)
            return false;
        value = field.value();
        return true;
    });
    return value;
}

bool Members::setMember(const QString& name, const QVariant& value)
{
    // The result of the walk tells whether the name was found, since the visitor returns true just
    // for a match.
    return visitMembers([&](const QString& candidate, const Field& field) {
        if (candidate != name)
            return false;
        field.assign(value);
        return true;
    });
}

bool Object::setMember(const QString& name, const QVariant& value)
{
    members.insert(name, value);
    return true;
}

QVariant member(const QVariant& object, const QString& name)
{
    if (const auto record = object.value<RecordPointer>())
        return record->member(name);
    return object.toMap().value(name);
}

static QHash<QString, Factory>& factories()
{
    // Built on first use, so that records can be registered during static initialization, whatever
    // the order of the source files.
    static QHash<QString, Factory> registered;
    return registered;
}

void registerRecord(const QString& alias, Factory factory)
{
    factories().insert(alias, factory);
}

RecordPointer makeRecord(const QString& alias)
{
    // An unknown alias gives a null pointer here, which leads to the untyped Object.
    const Factory factory = factories().value(alias);
    return factory ? factory() : std::make_shared<Object>(alias);
}

} // namespace amf

#pragma once

#include "platform/style/Picture.h"
#include "platform/values/Result.h"

#include <QHash>
#include <QVariant>

namespace style {

// The properties of one selector. Values are double, bool, QString, QColor or QVariantList.
class Declaration
{
public:
    // An invalid value means that the property is unset.
    QVariant value(const QString& property) const { return m_values.value(property); }
    bool has(const QString& property) const { return m_values.contains(property); }

    double number(const QString& property, double unset = 0) const;
    bool flag(const QString& property, bool unset = false) const;
    QString text(const QString& property, const QString& unset = {}) const;
    QColor colour(const QString& property, const QColor& unset = {}) const;

    const QHash<QString, QVariant>& values() const { return m_values; }

private:
    friend class SheetReader;
    QHash<QString, QVariant> m_values;
};

// A colour given as QColor, as a number 0xRRGGBB, or as text: "#RRGGBB", "0xRRGGBB" or a colour's name.
// Anything else gives an invalid colour.
QColor colourOf(const QVariant& value);

// The application's looks: selectors with their properties, and the pictures and sounds that the properties
// name. A selector is ".name" for a style name, or the bare name of a kind of control ("TextInput").
class StyleSheet
{
public:
    // Merges several sheets written in JSON; of two equal names the later one holds.
    static Result<StyleSheet> parse(const QList<QByteArray>& sheets);

    // The sheet that is built into the application.
    static const StyleSheet& application();

    // Null when there is no such declaration, which differs from one whose property is unset.
    const Declaration* find(const QString& selector) const;
    QStringList selectors() const { return m_declarations.keys(); }

    // Empty when nothing has that name.
    Picture picture(const QString& name) const;

    // The file of a sound that a declaration names; nothing when any link of the chain is missing.
    QString sound(const QString& selector, const QString& property) const;

private:
    friend class SheetReader;
    QHash<QString, Declaration> m_declarations;
    mutable QHash<QString, Picture> m_pictures;
};

} // namespace style

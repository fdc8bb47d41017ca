#pragma once

#include <QHash>
#include <QStringList>
#include <optional>

namespace style {

// The texts shown to people, by bundle and key, at first for the locale "en_AU".
// "{0}", "{1}" … in a text stand for its parameters.
class Texts
{
public:
    // The texts built into the application.
    static const Texts& application();
    // Has them in another locale from now on. False, with all as it was, when none are built in for it.
    static bool changeLocale(const QString& locale);

    // Adds to a bundle what is written as a JSON object of keys and texts. False when that is damaged, or has
    // a key that the bundle has already.
    bool add(const QString& bundle, const QByteArray& json);

    // Nothing when the bundle has no such key.
    std::optional<QString> find(const QString& bundle, const QString& key,
                                const QStringList& parameters = {}) const;

    // A missing key is shown as itself in brackets and warned about, so that no test passes over it.
    QString text(const QString& bundle, const QString& key, const QStringList& parameters = {}) const;

private:
    static Texts builtIn(const QString& locale);
    static Texts& current();

    QHash<QString, QHash<QString, QString>> m_bundles;
};

// A text of the application's own bundle, "Wrenfold".
QString text(const QString& key, const QStringList& parameters = {});

} // namespace style

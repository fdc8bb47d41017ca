#pragma once

#include <QString>
#include <functional>

namespace model {

class Value;

// What authors of activity files read while they write them. Nothing is written, nor even put together, until
// a sink is set; a file switches its own categories on with the "debug" keyword.
class Trace
{
public:
    static void setSink(std::function<void(const QString&)> sink);
    static bool isOn() { return s_isOn; }
    // Whether lines of this category are wanted.
    static bool isOn(const char* category) { return s_isOn && isCategoryOn(QLatin1String(category)); }

    template <typename... Pieces>
    static void log(const Pieces&... pieces)
    {
        if (s_isOn)
            write((QString() + ... + text(pieces)));
    }

    // The categories that a file may switch; false for a name that is none of them.
    static bool isCategory(const QString& name);
    static void setCategory(const QString& name, bool on);
    static void clearCategories();
    // While disabled, no file can switch a category on; outlives the files.
    static void setCategoriesEnabled(bool enabled);

    static QString quoted(const QString& text) { return u'"' + text + u'"'; }

private:
    static bool isCategoryOn(QLatin1String category);
    static void write(const QString& line);
    static QString text(const QString& piece) { return piece; }
    static QString text(const char* piece) { return QString::fromUtf8(piece); }
    static QString text(qint64 piece) { return QString::number(piece); }
    static QString text(int piece) { return QString::number(piece); }
    static QString text(const Value& piece);

    static bool s_isOn;
};

} // namespace model

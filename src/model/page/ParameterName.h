#pragma once

#include <QString>
#include <algorithm>

namespace model {

// The name of a parameter that some part of the program reads by itself, written "css"_name. All names
// written so are known before the program begins: any other one in a file is a property, or misspelt.
// Only readers that are linked count, so activities' parameters are read in the model or the renderer.
class ParameterName
{
public:
    explicit ParameterName(const QString& text);
    operator const QString&() const { return m_text; } // NOLINT: it is its text

    static bool isKnown(const QString& name);

private:
    QString m_text;
};

template <std::size_t Size>
struct ParameterLiteral
{
    consteval ParameterLiteral(const char (&literal)[Size]) { std::copy_n(literal, Size, text); } // NOLINT
    char text[Size] = {};
};

template <ParameterLiteral Literal>
inline const ParameterName parameterNamed{QString::fromLatin1(Literal.text)};

template <ParameterLiteral Literal>
const ParameterName& operator""_name()
{
    return parameterNamed<Literal>;
}

} // namespace model

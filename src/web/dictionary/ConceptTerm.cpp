/*
 * Turns the text of a term file, one term to a line with values parted by '|', into shared records
 * for one country. The table of member pointers ties the place of a value in its line to a field,
 * so its order must stay that of the file. holdsTerms() applies the same least number of values
 * but leaves the country aside.
 */
#include "web/dictionary/ConceptTerm.h"

#include <QStringList>

namespace dictionary {

static constexpr QString ConceptTerm::*const fields[] = {
    &ConceptTerm::id,        &ConceptTerm::term,     &ConceptTerm::desc,
    &ConceptTerm::related,   &ConceptTerm::resource, &ConceptTerm::categories,
    &ConceptTerm::age_group, &ConceptTerm::country,  &ConceptTerm::level};
// A line must reach as far as the country.
static constexpr qsizetype fewestFields = 8;

Terms termsOf(const QString& text, const QString& country)
{
    Terms terms;
    for (const QStringView line : QStringView(text).split('\n')) {
        const QList<QStringView> values = line.split('|');
        if (values.size() < fewestFields)
            continue;
        const QStringView place = values[fewestFields - 1];
        if (!place.isEmpty() && place != country)
            continue;
        const auto term = std::make_shared<ConceptTerm>();
        // value() gives an empty view beyond the end: with eight values the level stays empty, and
        // a tenth is ignored.
        for (qsizetype index = 0; index < qsizetype(std::size(fields)); ++index)
            (*term).*fields[index] = values.value(index).toString();
        terms << term;
    }
    return terms;
}

bool holdsTerms(const QString& text)
{
    const QList<QStringView> lines = QStringView(text).split('\n');
    return std::any_of(lines.begin(), lines.end(),
                       [](QStringView line) { return line.count('|') + 1 >= fewestFields; });
}

QString dictionaryCountry(const QString& countryCode)
{
    const QString code = countryCode.toUpper();
    // "usa" comes back as "usa", "FRA" as "GBR".
    return code == u"USA" || code == u"GBR" ? countryCode : "GBR";
}

} // namespace dictionary

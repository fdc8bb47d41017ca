#pragma once

#include <QMetaType>
#include <QString>
#include <memory>

namespace dictionary {

// One term of the maths dictionary, as its line in the term file spells it.
struct ConceptTerm
{
    QString id = {};
    QString term = {};
    QString desc = {};     // with a little markup
    QString related = {};  // names of other terms, separated by ", "
    QString resource = {}; // begins the names of the term's files
    QString categories = {};
    QString age_group = {}; // "1" to "4"
    QString country = {};   // empty for every country
    QString level = {};
};

// Terms are known by identity: two may have the same name.
using TermPointer = std::shared_ptr<const ConceptTerm>;
using Terms = QList<TermPointer>;

// What a file of terms has for one country, in its order.
Terms termsOf(const QString& text, const QString& country);

// Whether the text is a file of terms at all, whatever their country.
bool holdsTerms(const QString& text);

// The dictionary is made for two countries: any other reads what Great Britain does. The code keeps its
// spelling.
QString dictionaryCountry(const QString& countryCode);

} // namespace dictionary

Q_DECLARE_METATYPE(dictionary::TermPointer)

/*
 * Translates character references such as "&alpha;" into characters, into references by number,
 * and back into names. Most look-ups first map an alias to its known name, then search the sorted
 * table of published entities. The table also carries a second order, by place, which the lists of
 * names and numbers share so that an index in one fits the other. replaceAllCode applies the
 * single look-up to each reference in a longer text.
 */
#include "plumeris/mathml/formula/Entities.h"

#include <QHash>

#include <algorithm>
#include <iterator>

namespace formula {

namespace {

struct Entity
{
    const char* name;
    const char16_t* characters;
    int place; // among the published sets
};

// Sorted by name.
constexpr Entity Entities[] = {
#include "EntityTable.inc"
};

// Counts the "&" and the ";" as well.
constexpr int LongestReference = 40;

struct Alias
{
    const char* known;
    const char* aliases; // separated by blanks
};

// Aliases can also be bare characters. The row with an empty known name holds operators that show
// nothing; an empty result of the mapping marks them.
constexpr Alias Aliases[] = {
    {"&divide;", "&div;"},
    {"&middot;", "&CenterDot; &centerdot;"},
    {"&plusmn;", "&PlusMinus; &pm;"},
    {"&mnplus;", "&MinusPlus; &mp;"},
    {"&oint;", "&ContourIntegral; &conint;"},
    {"&tint;", "&iiint;"},
    {"&qint;", "&iiiint;"},
    {"&Conint;", "&DoubleContourIntegral;"},
    {"&coprod;", "&Coproduct; &amalg;"},
    {"&Intersection;", "&xcap; &bigcap;"},
    {"&Union;", "&xcup; &bigcup;"},
    {"&ddot;", "&Dot;"},
    {"&TripleDot;", "&ctdot; &tdot;"},
    {"&OverBar;", "&macr;"},
    {"&Hat;", "&hat;"},
    {"&Tilde;", "&tilde; \u02DC"},
    {"&rharu;", "&rightharpoonup;"},
    {"&lharu;", "&leftharpoonup;"},
    {"&frown;", "&sfrown; &OverParenthesis;"},
    {"&smile;", "&ssmile;"},
    {"&OverBrace;", "&cub;"},
    {"&Integral;", "&int;"},
    {"&CircleDot;", "&odot;"},
    {"&CircleMinus;", "&ominus;"},
    {"&CirclePlus;", "&oplus;"},
    {"&CircleTimes;", "&otimes;"},
    {"&infin;", "&infinity;"},
    {"&Gt;", "&NestedGreaterGreater; &gg;"},
    {"&Lt;", "&NestedLessLess; &ll;"},
    {"&ngeqq;", "&ngE;"},
    {"&nleqq;", "&nlE;"},
    {"&ngtr;", "&ngt;"},
    {"&nless;", "&nlt;"},
    {"&NotGreaterGreater;", "&nGtv;"},
    {"&NotLessLess;", "&nLtv;"},
    {"&ge;", "&geq; &GreaterEqual;"},
    {"&le;", "&leq;"},
    {"&leqq;", "&lE; &LessFullEqual;"},
    {"&geqq;", "&gE; &GreaterFullEqual;"},
    {"&Gg;", "&ggg;"},
    {"&Ll;", "&lll;"},
    {"&equiv;", "&Congruent;"},
    {"&ne;", "&NotEqual;"},
    {"&approx;", "&TildeTilde; &thickapprox;"},
    {"&sim;", "&backsim; &Tilde; &thicksim;"},
    {"&bcong;", "&backcong;"},
    {"&ape;", "&approxeq;"},
    {"&Proportion;", "&Colon;"},
    {"&efDot;", "&fallingdotseq;"},
    {"&mid;", "&smid; &VerticalBar; &shortmid;"},
    {"&par;", "&parallel; &spar; &shortparallel;"},
    {"&UnderBar;", "\u00AF"},
    {"", "&InvisibleTimes; &ApplyFunction; &af; &InvisibleComma; &ic;"},
};

// An alias listed in two rows would get the later one, since insert replaces.
QHash<QString, QString> aliasTable()
{
    QHash<QString, QString> table;
    for (const Alias& row : Aliases)
        for (const QString& alias : QString::fromUtf8(row.aliases).split(' '))
            table.insert(alias, QString::fromUtf8(row.known));
    return table;
}

QString publishedCharacter(QStringView reference)
{
    // Under three characters there is no name between "&" and ";". The two ends are cut off
    // without being looked at, so callers pass a whole reference.
    if (reference.size() < 3 || reference.size() > LongestReference)
        return {};
    const QStringView name = reference.sliced(1, reference.size() - 2);
    // The binary search needs the table sorted by this same case-sensitive comparison, with
    // capitals before small letters.
    const auto* found = std::lower_bound(std::begin(Entities), std::end(Entities), name,
                                         [](const Entity& entity, QStringView wanted) {
                                             return wanted.compare(QLatin1StringView(entity.name)) > 0;
                                         });
    // The search gives the first name that is not smaller, which need not be the one wanted.
    if (found == std::end(Entities) || name != QLatin1StringView(found->name))
        return {};
    return QString::fromUtf16(found->characters);
}

// Four names have a character of their own here, whatever the published sets hold.
QString publishedOrOwnCharacter(QStringView reference)
{
    if (reference == u"&sdot;")
        return QStringLiteral("\u2022");
    if (reference == u"&plus;")
        return QStringLiteral("+");
    if (reference == u"&minus;")
        return QStringLiteral("-");
    if (reference == u"&it;")
        return QStringLiteral(" ");
    return publishedCharacter(reference);
}

QString byNumber(const QString& characters)
{
    QString text;
    // UCS-4 joins surrogate pairs, so U+1D538 becomes one reference, "&#x1D538;". An entity of two
    // characters gives two references in a row.
    for (const uint code : characters.toUcs4())
        text += "&#x" + QString::number(code, 16).toUpper() + ';';
    return text;
}

QList<Entity> inPublishedOrder()
{
    QList<Entity> entities(std::begin(Entities), std::end(Entities));
    std::ranges::sort(entities, {}, &Entity::place);
    return entities;
}

} // namespace

QString replaceWithKnownCode(const QString& text)
{
    // Built at the first call and kept for all later ones.
    static const QHash<QString, QString> table = aliasTable();
    return table.value(text, text);
}

QString getChar(const QString& reference)
{
    const QString asked = reference.trimmed();
    const QString known = replaceWithKnownCode(asked);
    // True for an empty text and for the operators that show nothing.
    if (known.isEmpty())
        return {};
    const QString character = publishedOrOwnCharacter(known);
    // Some canonical names exist for the drawn glyphs alone; their aliases are published ones.
    return character.isEmpty() ? publishedOrOwnCharacter(asked) : character;
}

QString getUnicode(const QString& reference)
{
    // Passes over the characters of its own that getChar gives, so "&minus;" is looked up in the
    // published table and does not become the number of "-".
    return byNumber(publishedCharacter(replaceWithKnownCode(reference.trimmed())));
}

QString getName(const QString& unicode)
{
    // Compared as text with what byNumber writes: capital hex digits without leading zeros.
    // "&#x3b1;" is therefore not found where "&#x3B1;" is. Each call builds and sorts the lists
    // anew, which matters in a loop.
    const qsizetype place = getAllUnicodes().indexOf(unicode.trimmed());
    return place < 0 ? QString() : '&' + getAllCodes()[place] + ';';
}

QStringList getAllCodes()
{
    QStringList names;
    for (const Entity& entity : inPublishedOrder())
        names << entity.name;
    return names;
}

QStringList getAllUnicodes()
{
    QStringList references;
    for (const Entity& entity : inPublishedOrder())
        references << byNumber(QString::fromUtf16(entity.characters));
    return references;
}

QString replaceAllCode(const QString& text)
{
    // Alone, "&it;" and the invisible operators give an empty text. Inside a longer text "&it;"
    // becomes a blank, and the operators stay as written because getChar gives nothing for them.
    if (text == u"&it;" || (text.startsWith('&') && replaceWithKnownCode(text).isEmpty()))
        return {};
    QString result = text;
    qsizetype end = -1;
    for (qsizetype start = result.indexOf('&'); start >= 0; start = result.indexOf('&', start)) {
        // The end found is kept while start is still before it, so several "&" ahead of one ";" do
        // not repeat the search.
        if (end < start)
            end = result.indexOf(';', start);
        // With no ";" left, no later "&" can be a whole reference either.
        if (end < 0)
            break;
        const qsizetype length = end - start + 1;
        const QString character =
            length <= LongestReference ? getChar(result.sliced(start, length)) : QString();
        if (character.isEmpty()) {
            // Moves past this "&" alone, as another may follow before the same ";". In
            // "a&&alpha;b" the piece "&&alpha;" is unknown, then "&alpha;" is found, and the first
            // "&" stays.
            ++start;
        } else {
            result.replace(start, length, character);
            // The text has shifted, so the old end no longer holds. Start stays, so an "&" that a
            // replacement puts there is read as a possible new reference.
            end = -1;
        }
    }
    return result;
}

} // namespace formula

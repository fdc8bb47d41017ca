/*
 * Turns a tree of parsed elements into a tree of boxes. loadBoxes starts a Loader at the root;
 * loadNode picks a method by the element's name, that method calls loadNode again for the
 * children, and loadNode then lays the element's own style attributes over the finished box. A
 * missing argument does not stop the walk: the Loader remembers the first error, empty boxes fill
 * the gaps, and loadBoxes returns the error in place of the tree at the end.
 */
#include "plumeris/mathml/formula/Loader.h"

#include "plumeris/mathml/formula/FencedBox.h"
#include "plumeris/mathml/formula/GlyphBox.h"
#include "plumeris/mathml/formula/Numbers.h"
#include "plumeris/mathml/formula/ScriptBoxes.h"
#include "plumeris/mathml/formula/StrokedBoxes.h"
#include "plumeris/mathml/formula/TableBox.h"
#include "plumeris/mathml/formula/TokenBox.h"

#include <QHash>

#include <cmath>
#include <optional>

namespace formula {

namespace {

using BoxPointer = std::unique_ptr<Box>;

QString value(const Node& element, const char* attribute)
{
    // An absent attribute and an empty one look the same here; where the difference matters,
    // callers ask for the pointer themselves.
    const QString* found = element.attribute(QLatin1StringView(attribute));
    return found ? *found : QString();
}

// Blanks, no-break spaces and control characters at both ends.
QString trimmedToken(const QString& text)
{
    const auto isBlank = [](QChar character) {
        return character == u' ' || character == u'\u00A0' || character < u'\u000E';
    };
    qsizetype first = 0;
    qsizetype last = text.size();
    // In a text of nothing but blanks, first runs up to last, the second loop has nothing to do
    // and the result is empty.
    while (first < last && isBlank(text[first]))
        ++first;
    while (last > first && isBlank(text[last - 1]))
        --last;
    return text.sliced(first, last - first);
}

class Loader
{
public:
    explicit Loader(bool rtl)
        : m_rtl(rtl)
    {
    }

    BoxPointer loadNode(const Node& element);
    std::optional<Error> error;

private:
    using Load = BoxPointer (Loader::*)(const Node&);
    static const QHash<QString, Load>& loaders();

    // Returns the concrete type, so that callers can set its fields before handing it on as a Box.
    // loadRow wraps it to give the table of loaders a method of the right signature.
    template <typename Container>
    std::unique_ptr<Container> loadAll(const Node& element);
    std::vector<BoxPointer> loadArguments(const Node& element, size_t count);

    template <typename Container>
    BoxPointer loadRow(const Node& element)
    {
        return loadAll<Container>(element);
    }
    BoxPointer loadFenced(const Node& element);
    BoxPointer loadPadded(const Node& element);
    BoxPointer loadSpace(const Node& element);
    BoxPointer loadError(const Node& element);
    BoxPointer loadFraction(const Node& element);
    BoxPointer loadSquareRoot(const Node& element);
    BoxPointer loadRoot(const Node& element);
    template <typename Scripted, bool HasSub, bool HasExp>
    BoxPointer loadScripts(const Node& element);
    BoxPointer loadToken(const Node& element);
    BoxPointer loadOperator(const Node& element);
    BoxPointer loadTable(const Node& element);
    BoxPointer loadTableRow(const Node& element);
    BoxPointer loadCell(const Node& element);

    bool m_rtl;
};

const QHash<QString, Loader::Load>& Loader::loaders()
{
    // Keys are in lower case because loadNode lowers the name before it looks. The table holds
    // only method pointers, so all loaders can share it.
    static const QHash<QString, Load> table{
        {"mfenced", &Loader::loadFenced},
        {"mphantom", &Loader::loadRow<PhantomBox>},
        {"mpadded", &Loader::loadPadded},
        {"mspace", &Loader::loadSpace},
        {"merror", &Loader::loadError},
        {"mfrac", &Loader::loadFraction},
        {"msqrt", &Loader::loadSquareRoot},
        {"mroot", &Loader::loadRoot},
        {"msub", &Loader::loadScripts<SideScriptBox, true, false>},
        {"msup", &Loader::loadScripts<SideScriptBox, false, true>},
        {"msubsup", &Loader::loadScripts<SideScriptBox, true, true>},
        {"munder", &Loader::loadScripts<LimitsBox, true, false>},
        {"mover", &Loader::loadScripts<LimitsBox, false, true>},
        {"munderover", &Loader::loadScripts<LimitsBox, true, true>},
        {"mi", &Loader::loadToken},
        {"mn", &Loader::loadToken},
        {"mtext", &Loader::loadToken},
        {"ms", &Loader::loadToken},
        {"admtext", &Loader::loadToken},
        {"mo", &Loader::loadOperator},
        {"mtable", &Loader::loadTable},
        {"mtr", &Loader::loadTableRow},
        {"mtd", &Loader::loadCell},
    };
    return table;
}

BoxPointer Loader::loadNode(const Node& element)
{
    // A name that is not in the table is no error: its children are loaded as a plain row.
    const Load load = loaders().value(element.name.toLower(), &Loader::loadRow<RowBox>);
    BoxPointer box = (this->*load)(element);

    // What an element says itself wins over what its kind has set.
    Style& style = box->style;
    // Has to run after the load, so that a mathcolor on an merror replaces the red set by
    // loadError.
    for (const auto& [name, text] : element.attributes) {
        if (name == u"mathcolor")
            style.color = text;
        else if (name == u"mathbackground")
            style.bgcolor = text;
        else if (name == u"fontweight")
            style.fontweight = text;
        else if (name == u"fontstyle")
            style.fontstyle = text;
        else if (name == u"fontfamily")
            style.font = text;
        else if (name == u"mathsize")
            style.size = wholeNumber(text);
    }
    return box;
}

template <typename Container>
std::unique_ptr<Container> Loader::loadAll(const Node& element)
{
    auto container = std::make_unique<Container>();
    // Children that are no elements, such as text between them, are skipped; the parts keep the
    // order of the children.
    for (const Node& child : element.children)
        if (child.isElement())
            container->parts.push_back(loadNode(child));
    return container;
}

// The first elements of one that takes a fixed number. Where one is missing, nothing stands in its place.
std::vector<BoxPointer> Loader::loadArguments(const Node& element, size_t count)
{
    std::vector<BoxPointer> arguments;
    for (const Node& child : element.children)
        if (child.isElement() && arguments.size() < count)
            arguments.push_back(loadNode(child));
    // The children have been loaded by now, so an error inside one of them is already set and wins
    // over this one. An msubsup with two elements reports that it needs 3 and has 2.
    if (arguments.size() < count && !error)
        error = Error{Error::Kind::Damaged,
                      QStringLiteral("The element \"%1\" needs %2 elements in it and has %3.")
                          .arg(element.name)
                          .arg(count)
                          .arg(arguments.size())};
    // Callers index the result without asking for its size, so it must hold exactly count boxes
    // even after an error.
    while (arguments.size() < count)
        arguments.push_back(std::make_unique<RowBox>());
    return arguments;
}

BoxPointer Loader::loadFenced(const Node& element)
{
    auto box = loadAll<FencedBox>(element);
    box->linethickness = realNumber(value(element, "linethickness"));
    // Without the attribute the box keeps its own default; an empty one replaces it.
    if (const QString* open = element.attribute(QLatin1StringView("open")))
        box->open = *open;
    if (const QString* close = element.attribute(QLatin1StringView("close")))
        box->close = *close;
    return box;
}

BoxPointer Loader::loadPadded(const Node& element)
{
    auto box = loadAll<PaddedBox>(element);
    box->widthS = value(element, "width");
    box->lspaceS = value(element, "lspace");
    box->heightS = value(element, "height");
    box->depthS = value(element, "depth");
    return box;
}

BoxPointer Loader::loadSpace(const Node& element)
{
    const QString* width = element.attribute(QLatin1StringView("width"));
    const QString* height = element.attribute(QLatin1StringView("height"));
    return std::make_unique<SpaceBox>(width ? wholeNumber(*width) : 1, height ? wholeNumber(*height) : 1);
}

BoxPointer Loader::loadError(const Node& element)
{
    auto box = loadAll<RowBox>(element);
    box->style.color = "#ff0000";
    return box;
}

BoxPointer Loader::loadFraction(const Node& element)
{
    auto arguments = loadArguments(element, 2);
    // Only the exact text "true" makes the fraction bevelled; any other value, or none, does not.
    return std::make_unique<FracBox>(std::move(arguments[0]), std::move(arguments[1]),
                                     realNumber(value(element, "linethickness")),
                                     value(element, "bevelled") == u"true");
}

BoxPointer Loader::loadSquareRoot(const Node& element)
{
    auto box = loadAll<SqrtBox>(element);
    box->linethickness = wholeNumber(value(element, "linethickness"));
    return box;
}

BoxPointer Loader::loadRoot(const Node& element)
{
    auto arguments = loadArguments(element, 2);
    return std::make_unique<RootBox>(std::move(arguments[0]), std::move(arguments[1]),
                                     wholeNumber(value(element, "linethickness")));
}

template <typename Scripted, bool HasSub, bool HasExp>
BoxPointer Loader::loadScripts(const Node& element)
{
    // The flags count as 0 or 1: msubsup asks for 3 elements, msub and msup for 2.
    auto arguments = loadArguments(element, 1 + HasSub + HasExp);
    // A script the element does not have is passed as null. Moving the subscript out leaves the
    // vector as long as before, so back() is the exponent with two elements as well as with three.
    BoxPointer sub = HasSub ? std::move(arguments[1]) : nullptr;
    BoxPointer exp = HasExp ? std::move(arguments.back()) : nullptr;
    return std::make_unique<Scripted>(std::move(arguments[0]), std::move(sub), std::move(exp));
}

BoxPointer Loader::loadToken(const Node& element)
{
    const QString name = element.name.toLower();
    // Only the first child is read; an element without children counts as empty text.
    const QString text = element.children.isEmpty() ? QString() : element.children.first().fullText();
    if (name == u"mi")
        return identifier(trimmedToken(text), m_rtl);
    if (name == u"mn")
        return number(trimmedToken(text));
    if (name == u"ms")
        return quoted(text);
    // Line breaks go without leaving a blank, so "a" and "b" on two lines become "ab". Blanks at
    // the ends stay, unlike in mi and mn.
    QString oneLine = text;
    oneLine.remove(u'\r').remove(u'\n');
    // Besides mtext only admtext gets this far, the last of the five names the table sends here.
    return name == u"mtext" ? words(oneLine, m_rtl) : downwards(oneLine);
}

BoxPointer Loader::loadOperator(const Node& element)
{
    const QString text = element.children.isEmpty() ? QString() : element.children.first().fullText();
    BoxPointer box = getOBox(trimmedToken(text), m_rtl);
    // getOBox may have returned a plain text box, for which these attributes are not read.
    if (auto* glyph = dynamic_cast<GlyphBox*>(box.get())) {
        // Without the attribute stretchy stays true; a value other than "true" turns it off.
        if (const QString* stretchy = element.attribute(QLatin1StringView("stretchy")))
            glyph->stretchy = trimmedToken(*stretchy).toLower() == u"true";
        // A limit that is no number, such as "infinity", is none.
        const auto limit = [&](const char* name) {
            const QString* written = element.attribute(QLatin1StringView(name));
            // GlyphBox takes anything above -1 as a limit, so -1 leaves the width free.
            return written && !std::isnan(realNumber(*written)) ? wholeNumber(*written) : -1;
        };
        glyph->maxsize = limit("maxsize");
        glyph->minsize = limit("minsize");
    }
    return box;
}

BoxPointer Loader::loadTable(const Node& element)
{
    auto table = std::make_unique<TableBox>();
    // Only mtr gets in, so each part of a table is a TrBox; loadTableRow does the same for its
    // cells.
    for (const Node& child : element.children)
        if (child.name.toLower() == u"mtr")
            table->parts.push_back(loadNode(child));
    table->columnalign = trimmedToken(value(element, "columnalign"));
    const auto spacing = [&](const char* name) {
        const QString* written = element.attribute(QLatin1StringView(name));
        // A spacing that was not given is passed on as -1.
        return written ? realNumber(*written) : -1;
    };
    table->rowspacing = spacing("rowspacing");
    table->columnspacing = spacing("columnspacing");
    table->framespacing = spacing("framespacing");
    return table;
}

BoxPointer Loader::loadTableRow(const Node& element)
{
    auto row = std::make_unique<TrBox>();
    for (const Node& child : element.children)
        if (child.name.toLower() == u"mtd")
            row->parts.push_back(loadNode(child));
    row->columnalign = trimmedToken(value(element, "columnalign"));
    return row;
}

BoxPointer Loader::loadCell(const Node& element)
{
    auto cell = loadAll<TdBox>(element);
    cell->columnalign = trimmedToken(value(element, "columnalign"));
    return cell;
}

} // namespace

Result<std::unique_ptr<Box>> loadBoxes(const Node& root, bool rtl)
{
    Loader loader(rtl);
    // The whole tree is loaded even after an error, and is freed on return when the error is
    // handed back.
    BoxPointer box = loader.loadNode(root);
    if (loader.error)
        return tl::unexpected(*loader.error);
    return box;
}

} // namespace formula

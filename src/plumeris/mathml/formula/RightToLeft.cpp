/*
 * Prepares a right-to-left tree for layout by changing it in place. restructureTree goes from the
 * top down: it first reverses, mirrors or renames a marked node, then visits its children in their
 * new order. A mark counts for the node that bears it and is not handed down. Operator texts are
 * compared whole, with entities still spelled as in the document.
 */
#include "plumeris/mathml/formula/RightToLeft.h"

#include <QHash>

#include <algorithm>

namespace formula {

namespace {

bool hasValue(const Node& node, const char* attribute, const char* value)
{
    const QString* found = node.attribute(QLatin1StringView(attribute));
    return found && *found == QLatin1StringView(value);
}

// Replaces the text of an operator that holds nothing else, where the table knows it.
void replaceText(Node& node, const QHash<QString, QString>& table)
{
    if (node.children.size() != 1 || node.children[0].isElement())
        return;
    QString& text = node.children[0].text;
    // A text that the table lacks is its own default and so stays as it is.
    text = table.value(text, text);
}

void mirrorIntegral(Node& node)
{
    // No result is itself a key, so an operator reached twice, through its row and by its own
    // mark, is mirrored once.
    static const QHash<QString, QString> mirrored{
        {"&Integral;", "&aIntegral;"}, {"&Int;", "&aInt;"}, {"&tint;", "&atint;"}};
    replaceText(node, mirrored);
}

void swapPairedCharacter(Node& node)
{
    // The partner may come in another spelling: "&lt;" gives a plain ">".
    static const QHash<QString, QString> partners{
        {"(", ")"},           {")", "("},
        {"&#40;", "&#41;"},   {"&#41;", "&#40;"},
        {"[", "]"},           {"]", "["},
        {"<", ">"},           {"&lt;", ">"},
        {">", "<"},           {"&gt;", "<"},
        {"{", "}"},           {"}", "{"},
        {"\uFF1C", "\uFF1E"}, {"\uFF1E", "\uFF1C"},
        {"\u27E8", "&rang;"}, {"&lang;", "&rang;"},
        {"\u27E9", "&lang;"}, {"&rang;", "&lang;"},
        {"\uFF5B", "\uFF5D"}, {"&#65371;", "\uFF5D"},
        {"\uFF5D", "\uFF5B"}, {"&#65373;", "\uFF5B"},
    };
    replaceText(node, partners);
}

void setDownwards(Node& node)
{
    // Only the name changes. Since the node is no longer "mtext", the later visit to it as a child
    // does nothing more.
    if (node.children.size() == 1)
        node.name = "admtext";
}

bool isSign(QChar character)
{
    return character == u'\u2212' || character == u'-';
}

// The token of a row whose sign may have to stand on its own: a number before a fraction, or one marked so.
Node* signedToken(Node& row)
{
    // The row must not be empty; reverseRow is called for two or more children.
    Node& first = row.children.first();
    const bool wrapped = first.name == u"mrow" && first.children.size() == 1;
    if (row.children.size() == 2 && row.children[1].name == u"mfrac")
        return wrapped ? &first.children[0] : &first;
    if (row.children.size() > 2 && wrapped && hasValue(first, "split_sign", "minus_ar-SA"))
        return &first.children[0];
    return nullptr;
}

// Takes the sign off the token's text, from its beginning or its end. What only is a sign keeps its text.
QString splitSign(Node& token)
{
    const bool isToken = token.name == u"mtext" || token.name == u"mn" || token.name == u"mo";
    if (!isToken || token.children.isEmpty() || token.children[0].text.isEmpty())
        return {};
    // "-5" gives the sign "-" and leaves "5"; "5-" does the same from its end. A lone "-" is
    // returned as the sign but also stays in the token.
    QString& text = token.children[0].text;
    const bool leads = isSign(text.front());
    if (!leads && !isSign(text.back()))
        return {};
    const QString sign = leads ? text.first(1) : text.last(1);
    if (text.size() > 1)
        text.remove(leads ? 0 : text.size() - 1, 1);
    return sign;
}

// A number "-5" before a fraction becomes the sign, the fraction, then "5": the sign is split off,
// the rest reversed, and the sign put back in front. A lone "-" before a fraction simply keeps its
// place.
void reverseRow(Node& row)
{
    Node* token = signedToken(row);
    const QString sign = token ? splitSign(*token) : QString();
    // Must be settled before the reversal, which moves other nodes to where token points.
    const bool onlySign = !sign.isEmpty() && token->children[0].text == sign;

    auto firstReversed = row.children.begin() + (onlySign ? 1 : 0);
    std::reverse(firstReversed, row.children.end());
    // Reversing "(", "a", ")" gives ")", "a", "("; swapping the characters makes the pair open and
    // close properly again.
    for (auto child = firstReversed; child != row.children.end(); ++child)
        if (child->name == u"mo")
            swapPairedCharacter(*child);
    if (!sign.isEmpty() && !onlySign)
        row.children.prepend(Node{"mtext", {}, {}, {Node{{}, sign, {}, {}}}});
}

void restructureRow(Node& row)
{
    if (row.children.size() > 1)
        reverseRow(row);
    else if (row.children.size() == 1 && row.children[0].name == u"mo")
        mirrorIntegral(row.children[0]);
}

} // namespace

void restructureTree(Node& node)
{
    const bool leftToRight = hasValue(node, "direction", "LTR_ar-SA");
    const bool downwards = hasValue(node, "direction", "UTD_ar-SA");
    if (node.name == u"mrow" && leftToRight)
        restructureRow(node);
    else if (node.name == u"mrow" && downwards && node.children.size() == 1 &&
             node.children[0].name == u"mtext")
        setDownwards(node.children[0]);
    else if (node.name == u"mo" && leftToRight)
        mirrorIntegral(node);
    else if (node.name == u"mtext" && downwards)
        setDownwards(node);

    for (Node& child : node.children)
        restructureTree(child);
}

} // namespace formula

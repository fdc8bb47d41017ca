/*
 * Turns MathML text into a drawing. layOut reads the document into a tree, settles the direction,
 * rewrites a right-to-left tree, makes the boxes and calculates them; parse draws the calculated
 * boxes and wraps the result. The order matters: the rewriting works on the tree, so it must come
 * before boxes are made from it, and drawing needs the sizes that calculate sets. An error in
 * reading or loading is passed on at once.
 */
#include "plumeris/mathml/formula/MathML.h"

#include "plumeris/mathml/formula/Entities.h"
#include "plumeris/mathml/formula/Loader.h"
#include "plumeris/mathml/formula/Numbers.h"
#include "plumeris/mathml/formula/RightToLeft.h"

#include <QRegularExpression>

#include <algorithm>

namespace formula {

namespace {

constexpr int DefaultSize = 14;
constexpr int LargestRootSize = 31;

// Question data hold the "math" element within their own.
bool isRightToLeft(const Node& root)
{
    // The search goes down only through children whose names begin with "math", and the first
    // "rtl" found settles it for the whole document.
    const QString* orientation = root.attribute(QLatin1StringView("orientation"));
    return (orientation && orientation->toLower() == u"rtl") ||
           std::ranges::any_of(root.children, [](const Node& child) {
               return child.name.startsWith(u"math") && isRightToLeft(child);
           });
}

} // namespace

QSizeF measureRun(const QString& text, const text::Style& style)
{
    const text::Run run(text, style);
    return {run.width(), run.height()};
}

Result<std::unique_ptr<Box>> layOut(const QString& mathml, Setting& setting)
{
    Result<Node> document = readDocument(mathml);
    if (!document)
        return tl::unexpected(document.error());
    setting.rtl = isRightToLeft(*document);
    if (setting.rtl)
        restructureTree(*document);

    Result<std::unique_ptr<Box>> root = loadBoxes(*document, setting.rtl);
    if (!root)
        return root;
    Style& style = (*root)->style;
    // These are table indexes: 14 means about 22.8 pixels, 31 about 115. A root asking for 35 gets
    // 31.
    style.size = style.size == 0 ? DefaultSize : qMin(style.size, LargestRootSize);
    if (style.font.isEmpty())
        style.font = "Arial";
    Style standard;
    standard.color = "#000000";
    (*root)->copyParentStyle(standard);
    (*root)->calculate(setting);
    return root;
}

Result<Formula> parse(const QString& mathml, bool uiLTR)
{
    Setting setting{measureRun};
    const Result<std::unique_ptr<Box>> root = layOut(mathml, setting);
    if (!root)
        return tl::unexpected(root.error());
    const Box& box = **root;
    Drawing drawing;
    box.draw(drawing, {0, 0});
    // The last argument is true when formula and interface run in different directions: rtl with
    // uiLTR, or neither.
    return Formula(std::move(drawing), box.top, {box.width, box.height}, fontSize(box.style.size),
                   setting.rtl == uiLTR);
}

QString plainText(const QString& mathml)
{
    // Comments are tried first, so that a ">" within one does not end the match early. "a < 3"
    // stays whole, since a space after "<" begins no markup.
    static const QRegularExpression markup("<!--.*?-->|<!DOCTYPE[^>\\[]*\\[.*?\\]\\s*>|<[!?/A-Za-z][^>]*>",
                                           QRegularExpression::DotMatchesEverythingOption);
    QString text = mathml;
    return replaceAllCode(text.replace(markup, " ")).simplified();
}

} // namespace formula

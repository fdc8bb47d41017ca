/*
 * Makes, measures and draws the texts of a formula. The functions at the end turn an element's
 * text into a box and choose its pad, shift and raise by the kind of text. From these, calculate
 * reserves the room, and draw places the run in it, in up to three pieces when a part is selected.
 * As draw gets no setting, it relies on the direction that calculate stored.
 */
#include "plumeris/mathml/formula/TokenBox.h"

#include "plumeris/mathml/formula/Entities.h"

#include <QRegularExpression>

namespace formula {

namespace {

constexpr QRgb SelectionColor = 0xFFFF0000;

// False for an empty text and for operators of two or more units, such as "<=".
bool isOneOf(const QString& text, QStringView characters)
{
    return text.size() == 1 && characters.contains(text.front());
}

// Also where it takes two units of the text.
bool isOneCharacter(const QString& text)
{
    // U+1D465 is stored as two units, the first a high surrogate, and counts as one; "ab" does
    // not.
    return text.size() == 1 || (text.size() == 2 && text[0].isHighSurrogate());
}

// In a formula a hyphen before a number or an amount of money, or alone, is a minus sign and looks like one.
QString withMinusSign(const QString& text)
{
    if (!text.startsWith('-'))
        return text;
    qsizetype next = 1;
    while (next < text.size() && text[next].isSpace())
        ++next;
    if (next < text.size() && text[next].category() == QChar::Symbol_Currency)
        ++next;
    // "-5", "- 5", "-$5", "-.5" and a lone "-" pass. "-x" does not, nor does a hyphen followed by
    // nothing but spaces or a currency sign.
    const bool isMinus = next < text.size() ? text[next].isNumber() || text[next] == u'.' : next == 1;
    return isMinus ? u'\u2212' + text.sliced(1) : text;
}

// Few fonts have the right angle with a square; as an operator it is drawn.
QString shownText(const QString& text)
{
    return replaceAllCode(text).replace(u'\u299C', u'\u22BE');
}

// Operators that are meant, not seen: function application, times, comma and plus.
bool isInvisible(const QString& text)
{
    return isOneOf(text, u"\u2061\u2062\u2063\u2064");
}

// One letter, or one reference, is a variable; more is the name of a function.
bool isFunctionName(const QString& text)
{
    // Meant for the text before its references are replaced: "&alpha;" is a variable, "sin" a
    // function name.
    static const QRegularExpression oneReference("^&[A-Za-z0-9]*;$");
    return !text.isEmpty() && !isOneCharacter(text) && !oneReference.match(text).hasMatch();
}

bool isNumber(const QString& text)
{
    // Either digits alone, or a minus sign first and a digit last with anything between, line
    // breaks included: "12" and "-1,000" both match.
    static const QRegularExpression number("^([0-9]+|[-\u2212].*[0-9])$",
                                           QRegularExpression::DotMatchesEverythingOption);
    return text.isEmpty() || isOneCharacter(text) || number.match(text).hasMatch();
}

bool joinsSentences(const QString& text)
{
    // The whole text has to be the word, in upper or lower case: "And" matches, "and so" does not.
    static const QStringList joiningWords{"and", "or", "if", "then"};
    return joiningWords.contains(text.toLower());
}

} // namespace

void TokenBox::calculate(const Setting& setting)
{
    // Kept even for an empty text, which otherwise leaves the measures as they are.
    m_rtl = setting.rtl;
    if (text.isEmpty())
        return;
    width =
        roomy ? getWidth(setting.measure, style, text) : getWidthAdjusted(setting.measure, style, text, pad);
    height = getHeight(setting.measure, style, text);
    top = -height / 2;
}

void TokenBox::draw(Drawing& drawing, const QPointF& at) const
{
    if (text.isEmpty())
        return;
    text::Style textStyle = style.textStyle();
    const bool directional = !isOperator || isOneOf(text, u"+-=\u2212");
    textStyle.direction = m_rtl && directional ? Qt::RightToLeft : Qt::LeftToRight;
    const double sideRoom = style.isItalic() ? 4 : 2.5;
    // The y axis points down, so raise is subtracted. At size 20 the baseline lies 0.332 * 20 - 1
    // = 5.64 below the axis, or 4.64 with a raise of 1.
    const QPointF baseline(at.x() + shift + sideRoom, at.y() - raise + baselineOf(textStyle.size));
    // The ends may come in either order or lie outside the text: 7 and 2 in "12345" become 2 and
    // 5, which selects "345".
    const qsizetype start = qBound(0, qMin(selectionStart, selectionEnd), text.size());
    const qsizetype end = qBound(0, qMax(selectionStart, selectionEnd), text.size());
    // The text is not empty here, so equal ends mean no selection and never a full one.
    if (start == end || end - start == text.size()) {
        const bool mirrored = m_rtl && (!isOperator || text == u"\u060C");
        drawing.text(text::Run(text, textStyle), baseline, start == end ? color() : SelectionColor, mirrored);
        return;
    }
    // The pieces keep a little of the room beside a text between them.
    constexpr double overlap = 4;
    textStyle.direction = m_rtl ? Qt::RightToLeft : Qt::LeftToRight;
    double x = 0;
    const auto drawPiece = [&](const QString& piece, QRgb pieceColor) {
        const text::Run run(piece, textStyle);
        drawing.text(run, baseline + QPointF(x, 0), pieceColor, m_rtl);
        // Upright pieces follow each other at their width + 5 - 4, italic ones at their width + 8
        // - 4.
        x += run.width() + 2 * sideRoom - overlap;
    };
    drawPiece(text.first(start), color());
    drawPiece(text.sliced(start, end - start), SelectionColor);
    drawPiece(text.sliced(end), color());
}

std::unique_ptr<TokenBox> identifier(const QString& text, bool rtl)
{
    auto box = std::make_unique<TokenBox>();
    // Decided on the text as written, so that one reference stays a variable however long its
    // replacement is.
    const bool isFunction = isFunctionName(text);
    box->text = shownText(text);
    box->style.fontstyle = isFunction ? "normal" : "italic";
    box->pad = isFunction || rtl ? 2 : 0;
    box->shift = isFunction ? 1 : rtl ? 2 : 0;
    return box;
}

std::unique_ptr<TokenBox> number(const QString& text)
{
    auto box = std::make_unique<TokenBox>();
    // References are replaced first, so a hyphen that came from one can become a minus sign too.
    box->text = withMinusSign(shownText(text));
    return box;
}

std::unique_ptr<TokenBox> words(const QString& text, bool rtl)
{
    auto box = std::make_unique<TokenBox>();
    box->text = withMinusSign(shownText(text));
    if (isNumber(text)) {
        box->pad = box->shift = rtl ? 2 : 0;
    } else {
        // "and" gets 12, half of it on either side through the shift of 6; other words get 2 and
        // 1.
        box->pad = joinsSentences(text) ? 12 : 2;
        box->shift = box->pad / 2;
    }
    return box;
}

std::unique_ptr<TokenBox> quoted(const QString& text)
{
    auto box = std::make_unique<TokenBox>();
    box->text = '"' + shownText(text) + '"';
    box->roomy = true;
    return box;
}

std::unique_ptr<TokenBox> downwards(const QString& text)
{
    auto box = std::make_unique<TokenBox>();
    box->text = shownText(text);
    box->roomy = true;
    return box;
}

std::unique_ptr<TokenBox> plainOperator(const QString& text, bool rtl)
{
    auto box = std::make_unique<TokenBox>();
    const bool opens = isOneOf(text, u"([{\uFF5B\u27E8\uFF1C");
    const bool closes = isOneOf(text, u")]}\uFF5D\u27E9\uFF1E");
    // References are not replaced here, so the text has to come without them. An invisible
    // operator becomes an empty text, which takes no room and draws nothing.
    box->text = isInvisible(text) ? QString() : withMinusSign(text);
    box->isOperator = true;
    box->pad = opens || closes ? 3 : 8;
    // A shift of 4 centres "+" in its pad of 8. Of a bracket's pad of 3, an opening one has 2
    // before it and a closing one none.
    box->shift = closes ? 0 : opens ? 2 : rtl && isOneOf(text, u"-\u2212") ? 5 : 4;
    box->raise = opens || closes || isOneOf(text, u"<>") ? 1 : 0;
    return box;
}

} // namespace formula

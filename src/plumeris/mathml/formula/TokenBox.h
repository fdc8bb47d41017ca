#pragma once

#include "plumeris/mathml/formula/Box.h"

namespace formula {

// Where the baseline of a text of this size lies, below the axis. The middle of plus, minus and digits is
// then as high as the bar of a fraction, which is drawn 1 above the axis.
constexpr double baselineOf(double fontSize)
{
    return 0.332 * fontSize - 1;
}

// A text: an identifier, a number, words, or an operator that a font can show. It reserves its own width and
// a little room, and is drawn centred in a wider run; that neighbours overlap there is intended.
class TokenBox : public Box
{
public:
    void calculate(const Setting& setting) override;
    void draw(Drawing& drawing, const QPointF& at) const override;

    QString text;       // what is shown, references already replaced
    double pad = 0;     // room reserved beside the text
    bool roomy = false; // reserves the whole run in place of the text and its pad
    double shift = 0;   // of the run, to the right
    double raise = 0;   // of the run, upwards
    bool isOperator = false;
    // The characters between these two, in either order, are drawn as selected. Equal: none.
    qsizetype selectionStart = 0;
    qsizetype selectionEnd = 0;

private:
    bool m_rtl = false;
};

// The boxes of the token elements, made from the texts of their elements.
std::unique_ptr<TokenBox> identifier(const QString& text, bool rtl);
std::unique_ptr<TokenBox> number(const QString& text);
std::unique_ptr<TokenBox> words(const QString& text, bool rtl);
std::unique_ptr<TokenBox> quoted(const QString& text);
// A text that was marked to be set downwards. It is set in the room reserved for it, as one line.
std::unique_ptr<TokenBox> downwards(const QString& text);
// An operator that has no drawn glyph, spaced by its kind.
std::unique_ptr<TokenBox> plainOperator(const QString& text, bool rtl);

} // namespace formula

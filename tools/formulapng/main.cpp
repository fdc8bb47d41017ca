// formulapng FILE OUT.png [SCALE]: draws the first "math" element of a file. What cannot be drawn as a
// formula shows its text, and the reason on standard error.

#include "plumeris/mathml/formula/MathML.h"

#include <QFile>
#include <QGuiApplication>
#include <QImage>
#include <QPainter>
#include <QRegularExpression>
#include <QStringDecoder>
#include <QTextStream>

#include <cmath>

namespace {

// In pixels, for each side of the picture, after scaling.
constexpr double LargestSide = 20'000;
constexpr int LongestText = 300;

QString decoded(const QByteArray& bytes)
{
    // A byte order mark decides the encoding. Without one, the way a leading "<" is stored can
    // still show UTF-16 or UTF-32; everything else is read as UTF-8.
    QStringDecoder decoder(QStringConverter::encodingForData(bytes, '<').value_or(QStringConverter::Utf8));
    return decoder(bytes);
}

// The first formula of a page; a file that holds nothing but a formula is taken whole.
QString firstFormula(const QString& file)
{
    // Group 1 is a namespace prefix with its colon, such as "m:". The lookahead demands that the
    // name ends there, so "<mathematics>" is no match.
    static const QRegularExpression startTag("<([\\w.-]+:)?math(?=[\\s/>])",
                                             QRegularExpression::CaseInsensitiveOption);
    // Matches when only declarations, comments, a "math" document type and white space stand
    // before the formula.
    static const QRegularExpression prolog("^\\s*(<\\?[^>]*\\?>|<!--.*?-->|<!DOCTYPE\\s+math\\b.*|\\s)*$",
                                           QRegularExpression::DotMatchesEverythingOption |
                                               QRegularExpression::CaseInsensitiveOption);
    const QRegularExpressionMatch start = startTag.match(file);
    if (!start.hasMatch())
        return {};
    if (prolog.match(file.first(start.capturedStart())).hasMatch())
        return file;
    // The end tag must have the prefix of the start tag: "<m:math>" ends at "</m:math>". The
    // prefix is escaped because it may contain a dot. With no end tag, the rest of the file is
    // taken.
    const QRegularExpression endTag("</" + QRegularExpression::escape(start.captured(1)) + "math\\s*>",
                                    QRegularExpression::CaseInsensitiveOption);
    const QRegularExpressionMatch end = endTag.match(file, start.capturedEnd());
    const qsizetype stop = end.hasMatch() ? end.capturedEnd() : file.size();
    return file.sliced(start.capturedStart(), stop - start.capturedStart());
}

QImage canvas(const QSizeF& size, double scale)
{
    // Rounded up so that no edge is cut: 10.2 at scale 2 gives 21 pixels. The limits apply before
    // the conversion to int, which a huge length would overflow, and the least side of 1 avoids a
    // null image that cannot be painted on.
    const auto side = [&](double length) { return int(qBound(1.0, std::ceil(length * scale), LargestSide)); };
    QImage image(side(size.width()), side(size.height()), QImage::Format_RGB32);
    image.fill(Qt::white);
    return image;
}

QImage drawn(const formula::Formula& formula, double scale)
{
    QImage image = canvas(formula.size(), scale);
    QPainter painter(&image);
    // The canvas is already sized in scaled pixels, so the painter is scaled to match and painting
    // goes on in the formula's own units.
    painter.scale(scale, scale);
    formula.paint(painter);
    return image;
}

QImage drawn(const QString& words, double scale)
{
    const text::Run run(words.left(LongestText), {"Arial", 20});
    // The 8 added to each side leaves a margin of 4 all round, and the text starts at 4.
    QImage image = canvas({run.width() + 8, run.height() + 8}, scale);
    QPainter painter(&image);
    painter.scale(scale, scale);
    run.draw(painter, {4, 4 + run.ascent()});
    return image;
}

} // namespace

int main(int argc, char** argv)
{
    // Must be set before the application object is made, which chooses the platform then.
    // Offscreen needs no display; a platform set by the user is kept.
    if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        qputenv("QT_QPA_PLATFORM", "offscreen");
    const QGuiApplication application(argc, argv);
    const QStringList arguments = QGuiApplication::arguments();
    QTextStream problems(stderr);
    const double scale = arguments.size() > 3 ? arguments[3].toDouble() : 1;
    // A scale that is not a number reads as 0 and is refused. Writing the test as a negation also
    // refuses NaN, for which both comparisons are false.
    if (arguments.size() < 3 || arguments.size() > 4 || !(scale > 0 && scale <= 20)) {
        problems << "Usage: formulapng FILE OUT.png [SCALE], the scale being above 0 and at most 20\n";
        return 2;
    }

    QFile file(arguments[1]);
    if (!file.open(QIODevice::ReadOnly)) {
        problems << arguments[1] << ": " << file.errorString() << "\n";
        return 1;
    }
    const QString content = decoded(file.readAll());
    const QString mathml = firstFormula(content);
    QImage image;
    // Without a formula the text of the whole file is drawn; with one that cannot be parsed, only
    // the text of that formula. Both still write a picture and end with 0, so the reason is found
    // only on standard error.
    if (mathml.isEmpty()) {
        problems << arguments[1] << ": There is no math element in this file.\n";
        image = drawn(formula::plainText(content), scale);
    } else if (const auto formula = formula::parse(mathml)) {
        image = drawn(*formula, scale);
    } else {
        problems << arguments[1] << ": " << formula.error().message << "\n";
        image = drawn(formula::plainText(mathml), scale);
    }
    if (!image.save(arguments[2], "PNG")) {
        problems << arguments[2] << ": This picture could not be written.\n";
        return 1;
    }
    return 0;
}

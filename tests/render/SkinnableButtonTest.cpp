/*
 * Tests how buttons and labels hold, size, place and colour the parts they are given. The
 * components are built directly, without a page, and filled with parts made by part(); then the
 * tests look at texts, style numbers, positions or snapshots. Where places or pixels are measured,
 * validateNow() comes first, so that the layout is up to date.
 */
#include "platform/controls/RichText.h"
#include "render/ShownPage.h"
#include "render/components/CustomFlowLayout.h"
#include "render/components/FormulaPart.h"
#include "render/components/PageLabel.h"
#include "render/renderers/PageBuilder.h"

#include <QTest>

using model::ButtonLabel;
using render::SkinnableButton;

// Qt Test calls the private slots in this order. A slot ending in _data fills a table, and its
// namesake then runs once for each row. A new test must be declared here to run.
class SkinnableButtonTest : public QObject
{
    Q_OBJECT
private slots:
    void readsItsPartsAloud();
    void textsHaveTheirSizes_data();
    void textsHaveTheirSizes();
    void textsStandOnTheirSide_data();
    void textsStandOnTheirSide();
    void whatCannotBeDrawnShowsItsText();
    void formulasFollowAMirroredButton();
    void partsFlowInRows_data();
    void partsFlowInRows();
    void propertiesReachEveryPart();
};

static ButtonLabel part(const QString& text, const QString& format)
{
    // The last two fields stay at 0 and empty, as these tests vary only text and format.
    return {text, format, 0, {}};
}

static const QString half = "<math><mfrac><mn>1</mn><mn>2</mn></mfrac></math>";

// The parts stand in the last child.
static const QList<display::DisplayObject*>& partsOf(const render::PageText& button)
{
    // last() needs a button that has at least one child.
    return button.children().last()->children();
}

void SkinnableButtonTest::readsItsPartsAloud()
{
    SkinnableButton button;
    QCOMPARE(button.text(), "");
    button.setLabels(
        {part("a", "text"), part(half, "mathml"), part("<b>b</b>", "html"), part("x", "speech")});
    // The formula leaves nothing but the wide gap between a and b, and the tags of the HTML part
    // are gone. The speech part gives neither text nor a child, so four labels make three parts.
    QCOMPARE(button.text(), "a  b ");
    QCOMPARE(partsOf(button).size(), 3);
}

void SkinnableButtonTest::textsHaveTheirSizes_data()
{
    QTest::addColumn<bool>("isLabel");
    QTest::addColumn<QString>("format");
    QTest::addColumn<int>("size");
    // The style name is the same in all rows, so the differences come from the component and its
    // parts: a button has 20 until it gets parts and 23 with them, while a label has 28.
    QTest::newRow("button without parts") << false << "" << 20;
    QTest::newRow("button") << false << "text" << 23;
    QTest::newRow("HTML in a button") << false << "html" << 23;
    QTest::newRow("HTML in a label") << true << "html" << 28;
}

void SkinnableButtonTest::textsHaveTheirSizes()
{
    QFETCH(bool, isLabel);
    QFETCH(QString, format);
    QFETCH(int, size);
    std::unique_ptr<render::PageText> button;
    if (isLabel)
        button = std::make_unique<render::PageLabel>(".Question");
    else
        button = std::make_unique<SkinnableButton>(".Question");
    // The row without a format leaves the button as it was made, with no labels set.
    if (!format.isEmpty())
        button->setLabels({part("word", format)});
    QCOMPARE(button->styleNumber("fontSize"), double(size));
    // Set after the labels, a size of one's own must win over the size that came with them. It
    // arrives as text and is read as a number.
    button->properties().set(*button, "fontSize", "40");
    QCOMPARE(button->styleNumber("fontSize"), 40.0);
}

void SkinnableButtonTest::textsStandOnTheirSide_data()
{
    QTest::addColumn<QString>("text");
    QTest::addColumn<QString>("format");
    QTest::newRow("English") << "word"
                             << "html";
    // Arabic runs from right to left, yet "left" and "right" must still mean the sides of the
    // label and not the start and end of the text.
    QTest::newRow("Arabic") << "كم"
                            << "text";
    QTest::newRow("Arabic in HTML") << "<p>كم</p>"
                                    << "html";
}

void SkinnableButtonTest::textsStandOnTheirSide()
{
    QFETCH(QString, text);
    QFETCH(QString, format);
    for (const QString side : {"left", "right"}) {
        render::PageLabel label(".Question");
        label.setSize(400, 60);
        label.setLabels({part(text, format)});
        label.setTextAlign(side);
        label.validateNow();
        // The label is 400 wide and this is its left half. A short word aligned left puts ink
        // here; aligned right it leaves the half blank.
        const QImage leftHalf = label.snapshot({0, 0, 200, 60});
        // Copied for its size and format, so that the comparison can differ by ink alone.
        QImage empty = leftHalf;
        empty.fill(Qt::transparent);
        QVERIFY2((leftHalf != empty) == (side == "left"), qPrintable(side));
    }
}

void SkinnableButtonTest::whatCannotBeDrawnShowsItsText()
{
    SkinnableButton button;
    // The first formula lacks its closing tag and falls back to a label with the bare text. The
    // second lacks the math element around it but is well formed, and is still drawn as a formula.
    button.setLabels({part("<math><mn>12</mn>", "mathml"), part("<mn>3</mn>", "mathml")});
    QCOMPARE(qobject_cast<controls::Label*>(partsOf(button)[0])->text(), "12");
    QVERIFY(qobject_cast<render::FormulaPart*>(partsOf(button)[1]));
}

void SkinnableButtonTest::formulasFollowAMirroredButton()
{
    // A sum of two different numbers looks different when its order is turned round, which a
    // symmetrical formula might not.
    const ButtonLabel sum = part("<math><mn>1</mn><mo>+</mo><mn>4</mn></math>", "mathml");
    display::Stage stage;
    SkinnableButton buttons[2];
    buttons[1].setLayoutDirection(Qt::RightToLeft);
    QImage pictures[2];
    for (int i = 0; i < 2; ++i) {
        buttons[i].setSize(200, 60);
        buttons[i].setLabels({sum});
        stage.add(buttons[i]);
        buttons[i].validateNow();
        pictures[i] = partsOf(buttons[i])[0]->snapshot();
    }
    QVERIFY(pictures[0] != pictures[1]);
    // The direction may change the order within the formula but not the room it takes.
    QCOMPARE(pictures[0].size(), pictures[1].size());
}

void SkinnableButtonTest::partsFlowInRows_data()
{
    QTest::addColumn<int>("alignment");
    QTest::addColumn<QList<double>>("widths");
    QTest::addColumn<QList<QPointF>>("places");
    using Places = QList<QPointF>;
    using Widths = QList<double>;
    const Widths three{100, 100, 100};
    // The group is 250 wide with gaps of 5. Two parts take 100 + 5 + 100 = 205, and a third would
    // need 310, so it starts a row 30 lower. Centred, the first row begins at (250 - 205) / 2 =
    // 22.5 and the second at (250 - 100) / 2 = 75.
    QTest::newRow("left") << int(Qt::AlignLeft) << three << Places{{0, 0}, {105, 0}, {0, 30}};
    QTest::newRow("center") << int(Qt::AlignHCenter) << three << Places{{22.5, 0}, {127.5, 0}, {75, 30}};
    // A part wider than the group keeps its width and a row of its own; aligned right it begins at
    // 250 - 300 = -50.
    QTest::newRow("too wide") << int(Qt::AlignRight) << Widths{300, 50} << Places{{-50, 0}, {200, 30}};
    // The second row begins with the third part, so it is aligned in half the height.
    QTest::newRow("bottom") << int(Qt::AlignLeft | Qt::AlignBottom) << three
                            << Places{{0, 170}, {105, 170}, {0, 100}};
}

void SkinnableButtonTest::partsFlowInRows()
{
    QFETCH(int, alignment);
    QFETCH(QList<double>, widths);
    QFETCH(QList<QPointF>, places);
    auto layout = std::make_unique<render::CustomFlowLayout>();
    // Set before the layout is moved into the group, since the pointer is null afterwards.
    layout->alignment = Qt::Alignment(alignment);
    display::Group group(std::move(layout));
    group.setSize(250, 200);
    for (const double width : widths)
        group.make<display::Component>().setSize(width, 30);
    group.validateNow();
    for (qsizetype i = 0; i < places.size(); ++i)
        QCOMPARE(group.children()[i]->pos(), places[i]);
}

void SkinnableButtonTest::propertiesReachEveryPart()
{
    SkinnableButton button;
    button.setSize(400, 60);
    button.setLabels({part("word", "text"), part(half, "mathml"), part("<i>word</i>", "html")});
    render::processParameter(button, "fontColor", "#FF0000");
    // Only "true" in small letters switches on, so this text hides the button, and show() has to
    // bring it back for the picture.
    render::processParameter(button, "visible", "TRUE");
    QVERIFY(!button.isVisible());
    button.show();
    display::Stage stage;
    stage.add(button);
    button.validateNow();
    // Every inked pixel of the parts is red by now.
    const QImage picture = button.children().last()->snapshot();
    for (int y = 0; y < picture.height(); ++y) {
        for (int x = 0; x < picture.width(); ++x) {
            const QColor pixel = picture.pixelColor(x, y);
            // Smoothed edges are partly transparent and their colours may be rounded, so only
            // opaque pixels are compared.
            QVERIFY(pixel.alpha() < 255 || pixel == QColor(255, 0, 0));
        }
    }
}

// The class with Q_OBJECT stands in a .cpp file, so its moc file has to be included below it.
QTEST_MAIN(SkinnableButtonTest)
#include "SkinnableButtonTest.moc"

/*
 * Builds the pages of a gallery of controls. Each page function gets an empty group and fills it
 * with controls at fixed places, set to the states worth seeing, so that hardly any needs input
 * first. Most put their controls into captioned rows from gallerySection, and the lists take their
 * sample items from names(). The table at the end ties a title to each function, including those
 * that are defined in other sources.
 */
#include "gallery/Pages.h"

#include "platform/controls/BorderBox.h"
#include "platform/controls/Callout.h"
#include "platform/controls/Image.h"
#include "platform/controls/List.h"
#include "platform/controls/RichText.h"
#include "platform/controls/ScrollArea.h"
#include "platform/controls/Slider.h"
#include "platform/controls/Spinner.h"
#include "platform/controls/TextInput.h"
#include "platform/controls/Toggle.h"
#include "platform/controls/WheelList.h"

#include <QPainter>

using namespace controls;
using display::Group;

// Returns the row below the caption, not the caption, so callers add their controls to the result.
// The row stands 26 below the given y and lays its children out itself, so they need no position.
Group& gallerySection(Group& page, double x, double y, const QString& caption)
{
    auto& label = page.make<Label>(caption);
    label.setStyle("fontSize", 15);
    label.setStyle("color", "#5B6785");
    label.setPos(x, y);
    auto& row = page.make<Group>();
    row.layOutInRow(Qt::AlignLeft | Qt::AlignVCenter);
    row.setGap(16);
    row.setPos(x, y + 26);
    return row;
}

// Brings a button into a state by sending the signals that a pointer would cause. Down includes
// the hover, as a pointer has to be over a button before it can press it. No release follows, so
// nothing here ends the press.
static void showState(Button& button, Button::State state)
{
    button.setEnabled(state != Button::State::Disabled);
    if (state == Button::State::Over || state == Button::State::Down)
        emit button.hovered(true);
    display::PointerEvent event;
    if (state == Button::State::Down)
        emit button.pressed(event);
}

static void buttons(Group& page)
{
    using State = Button::State;
    const QList<std::pair<State, QString>> states{
        {State::Up, "Up"}, {State::Over, "Over"}, {State::Down, "Down"}, {State::Disabled, "Disabled"}};
    double y = 20;
    for (const QString style :
         {"Main_Button", "Go_Button", "Stop_Button", "button", "selectedButton", "drop"}) {
        // The style's name serves as the caption too.
        auto& row = gallerySection(page, 40, y, style);
        for (const auto& [state, name] : states) {
            auto& button = row.make<Button>(name);
            button.setStyleName(style);
            showState(button, state);
        }
        y += 92;
    }
    y = 20;
    for (const QString style : {"Audio", "back", "next"}) {
        auto& row = gallerySection(page, 680, y, style);
        for (const auto& [state, name] : states) {
            // These get no label, unlike the ones on the left.
            auto& button = row.make<Button>();
            button.setStyleName(style);
            showState(button, state);
        }
        y += 92;
    }
    // The three rows above leave y at 296, so the toggles follow there and the icons at 388.
    // Another style in the loop moves both down.
    auto& toggles = gallerySection(page, 680, y, "Toggle");
    for (const bool isOn : {false, true}) {
        auto& toggle = toggles.make<Toggle>(isOn ? "Keep me signed in" : "I agree");
        toggle.setSelected(isOn);
    }
    auto& off = toggles.make<Toggle>("Not now");
    off.setSelected(true);
    off.setEnabled(false);

    auto& icons = gallerySection(page, 680, y + 92, "Icon, long label, narrow button");
    icons.make<Button>("Next level").setStyle("icon", "star");
    icons.make<Button>("Takes the room it needs");
    // The fixed width is what sets this one apart from the button before it, which is left to find
    // its own.
    icons.make<Button>("Cut off at the end").setWidth(130);
}

static void texts(Group& page)
{
    double y = 20;
    for (const int size : {15, 18, 20, 23, 28, 36}) {
        auto& label = page.make<Label>(QString("%1  Seven eights: 56").arg(size));
        label.setStyle("fontSize", size);
        label.setPos(40, y);
        // The step grows with the font: 15 moves on by 32, 36 by 57.2.
        y += size * 1.2 + 14;
    }
    for (const auto& [weight, style] :
         {std::pair("bold", "normal"), {"normal", "italic"}, {"bold", "italic"}}) {
        auto& label = page.make<Label>(QString("%1, %2: 3 × 4 = 12").arg(weight, style));
        label.setStyle("fontWeight", weight);
        label.setStyle("fontStyle", style);
        label.setPos(40, y);
        y += 34;
    }

    const QString sentence = "A baker packs 12 rolls into each of 8 bags and keeps 5. How many did she bake?";
    double x = 480;
    // The same sentence in the same box each time, so only the line limit differs.
    for (const int lines : {1, 2, 0}) {
        auto& box = page.make<BorderBox>();
        box.setPos(x, 20);
        box.setSize(240, 150);
        auto& label = box.make<Label>(sentence);
        label.setMaxLines(lines);
        label.place({.left = 10, .right = 10, .top = 10});
        x += 256;
    }
    x = 480;
    // Nine boxes in one line, 84 apart, from x = 480 to 1152: three horizontal alignments, each
    // with three vertical ones.
    for (const QString align : {"left", "center", "right"}) {
        for (const QString vertical : {"top", "middle", "bottom"}) {
            auto& box = page.make<BorderBox>();
            box.setPos(x, 190);
            box.setSize(76, 76);
            auto& label = box.make<Label>("x²");
            label.setStyle("textAlign", align);
            label.setStyle("verticalAlign", vertical);
            // Tied to all four edges, the label is larger than its text, which leaves the
            // alignment room to show.
            label.place({.left = 6, .right = 6, .top = 4, .bottom = 4});
            x += 84;
        }
    }
    // The markup is mixed: attributes in double and in single quotes, a bare < beside escaped
    // signs, and a list item with no list around it. The last paragraph names an image file and a
    // link.
    auto& rich = page.make<RichText>(
        "<p>Plain, <b>bold</b>, <i>italic</i>, <u>underlined</u>, x<sup>2</sup> + y<sub>1</sub>, 3 < 5 &amp; "
        "5 > 3.</p>"
        "<p align=\"center\"><font color=\"#D64545\" size=\"28\">Large and red</font> in the middle</p>"
        "<p align='right'>to the <font face=\"Times New Roman\">right, in serifs</font></p>"
        "<li>a point of a list that is long enough to go on in a second line, which stands below the first "
        "one</li>"
        "<p><img src=\"file:///etc/hostname\"><a href=\"http://example.com\">no link</a></p>");
    rich.setPos(480, 290);
    rich.setWidth(500);

    auto& question = page.make<RichText>("Which of these fractions is <b>larger than one half</b>?");
    question.setStyleName(".Question");
    question.setPos(40, 480);
    question.setWidth(400);
    auto& support = page.make<RichText>("Look at the <b>denominator</b> first.");
    support.setStyleName(".SupportGeneric");
    support.setPos(40, 560);
}

// Makes a new collection for each caller. This matters in lists(), where one list sets a filter
// and an order on its collection and the others must not be affected.
static std::shared_ptr<Collection> names()
{
    auto items = std::make_shared<Collection>();
    for (int i = 1; i <= 200; ++i)
        items->array()->append(QString("Activity %1").arg(i));
    // The names went straight into the underlying array, so the collection is refreshed once after
    // all of them.
    items->refresh();
    return items;
}

static void lists(Group& page)
{
    auto& list = gallerySection(page, 40, 20, "List").make<List>();
    list.setItems(names());
    list.setSize(300, 330);
    list.setSelectedIndex(1);

    auto& even = gallerySection(page, 380, 20, "Filtered and sorted").make<List>();
    even.setItems(names());
    // True for 20 of the 200 names, from "Activity 10" to "Activity 200".
    even.items()->setFilter([](const QVariant& item) { return item.toString().endsWith('0'); });
    // Compares text and not numbers, in falling order, so "Activity 90" ranks before "Activity
    // 200".
    even.items()->setOrder([](const QVariant& a, const QVariant& b) { return a.toString() > b.toString(); });
    even.setSize(300, 330);

    auto& area = page.make<BorderBox>("Plain");
    area.layOutInColumn();
    for (int i = 1; i <= 30; ++i)
        area.make<Toggle>(QString("Choice %1").arg(i)).setSelected(i % 3 == 0);
    // The scroll area is handed a box that already exists and holds its 30 toggles in a column,
    // every third one selected.
    gallerySection(page, 720, 20, "Scroll area").make<ScrollArea>(area).setSize(220, 330);

    auto& wheel = gallerySection(page, 980, 20, "Wheel").make<WheelList>();
    wheel.setItems(names());
    wheel.setSize(240, 240);
    wheel.setSelectedIndex(4);
    // Uses the collection that the wheel has from the start instead of setting one, so the array
    // is filled in place and then refreshed.
    auto& few = gallerySection(page, 980, 320, "Wheel of two").make<WheelList>();
    *few.items()->array() << "Fractions"
                          << "Angles";
    few.items()->refresh();

    // The empty MakeRow is there to reach the direction, which is the second argument.
    auto& across = gallerySection(page, 40, 410, "Sideways").make<List>(List::MakeRow(), Qt::Horizontal);
    across.setItems(names());
    across.setSize(900, 60);
    across.setSelectedIndex(2);
}

static void inputs(Group& page)
{
    auto& fields = gallerySection(page, 40, 20, "Text fields");
    fields.make<TextInput>().setText("sam.lee");
    fields.make<TextInput>(TextInput::Echo::Masked).setText("secret");
    auto& more = gallerySection(page, 40, 110, "Prompt, disabled");
    more.make<TextInput>().setPrompt("User name");
    auto& off = more.make<TextInput>();
    off.setText("not now");
    off.setEnabled(false);

    auto& sliders = gallerySection(page, 40, 200, "Sliders");
    for (const double value : {0.0, 35.0, 100.0})
        sliders.make<Slider>().setValue(value);
    // A slider under another style name serves as the progress bar. With touch switched off, its
    // value comes from code alone.
    auto& bar = gallerySection(page, 40, 290, "Progress").make<Slider>("ProgressBar");
    bar.setTouchable(false);
    bar.setValue(60);
    bar.setWidth(400);

    auto& spinners = gallerySection(page, 40, 380, "Busy");
    // A spinner has to be started, unlike the picture beside it.
    spinners.make<Spinner>().start();
    spinners.make<Image>("working");

    auto& boxes = gallerySection(page, 740, 20, "Boxes");
    for (const QString style : {"hint", "classroomPanel", "speechPanel", "borderContainerBlue"}) {
        auto& box = boxes.make<BorderBox>();
        box.setStyleName(style);
        box.setSize(115, 80);
    }

    auto& opener = gallerySection(page, 740, 190, "Callout").make<Button>("Choose a class");
    // Not made by a group, so it needs an owner: the opener as its parent deletes it.
    auto* callout = new Callout;
    callout->setParent(&opener);
    auto& classes = callout->make<List>();
    classes.setItems(names());
    classes.setSize(240, 200);
    // The callout is the context of all three connections, so they end with it. Its parent, the
    // opener, is captured by reference, and the callout by pointer.
    QObject::connect(&opener, &display::DisplayObject::tapped, callout,
                     [=, &opener] { callout->toggle(opener); });
    // Choosing an item puts its text on the button and closes the callout.
    QObject::connect(&classes, &List::selected, callout, [=, &opener, &classes] {
        opener.setLabel(classes.selectedItem().toString());
        callout->close();
    });
    // Opens the callout without a tap, once the button reports that it is created.
    QObject::connect(&opener, &display::Component::created, callout, [=, &opener] { callout->open(opener); });
}

static void question(Group& page)
{
    page.make<BorderBox>().setStyleName("classroomPanel");
    // setStyleName was called on the new box directly, so the box is fetched back as the page's
    // last child. Nothing may be added to the page between these two lines, or the cast would meet
    // another object. The audio button below is fetched in the same way.
    auto& panel = static_cast<BorderBox&>(*page.children().last());
    panel.setPos(26, 8);
    panel.setSize(900, 540);

    // Takes auto& since it places buttons, images, boxes and texts alike. Coordinates are those of
    // the object's parent.
    const auto place = [&](auto& object, double x, double y, double width, double height) {
        object.setPos(x, y);
        object.setSize(width, height);
    };
    place(panel.make<Button>(), 20, 20, 38, 38);
    static_cast<Button&>(*panel.children().last()).setStyleName("Audio");
    auto& text = panel.make<RichText>(
        "Tom has <b>3 boxes</b> with 12 pencils in each box.<br>How many pencils are there?");
    text.setStyleName(".Question");
    place(text, 74, 20, 700, 70);

    double x = 74;
    for (const QString answer : {"24", "36", "312"}) {
        auto& button = panel.make<Button>(answer);
        button.setStyleName(answer == "36" ? "selectedButton" : "button");
        place(button, x, 130, 140, 60);
        x += 160;
    }
    // x has moved on past the three answers to 554, so the marks continue their line at 554, 614
    // and 674.
    place(panel.make<Image>("tick"), x, 136, 48, 48);
    place(panel.make<Image>("cross"), x + 60, 136, 48, 48);
    place(panel.make<Image>("correctAnswerArrow"), x + 120, 136, 48, 48);

    x = 74;
    for (const QString answer : {"3", "12", ""}) {
        auto& box = panel.make<BorderBox>();
        box.setStyleName("InputAnswer");
        box.setStyle("cornerRadius", 10);
        place(box, x, 220, 90, 50);
        auto& label = box.make<Label>(answer);
        label.setStyle("textAlign", "center");
        label.setStyle("verticalAlign", "middle");
        // The label fills its box, so that the text is centred in the box and not just in its own
        // line.
        label.place({.left = 0, .right = 0, .top = 0, .bottom = 0});
        // Marks the box that has no answer yet with a blue glow.
        if (answer.isEmpty())
            box.setGlow({.colour = QColor(0, 0, 255), .blur = 12, .strength = 2});
        x += 130;
    }
    place(panel.make<Image>("working"), x, 220, 120, 50);

    auto& drop = panel.make<Button>("Drop here");
    drop.setStyleName("drop");
    place(drop, 74, 310, 200, 70);

    auto& hint = panel.make<BorderBox>();
    hint.setStyleName("hint");
    place(hint, 560, 300, 310, 150);
    auto& heading = hint.make<Label>("Hint");
    heading.setStyle("fontWeight", "bold");
    // Only the top and the centre are fixed here, while the advice below is held between both
    // sides and starts at 46.
    heading.place({.top = 12, .horizontalCentre = 0});
    auto& advice = hint.make<RichText>("Three boxes are three times twelve pencils.");
    advice.setStyle("textAlign", "center");
    advice.place({.left = 10, .right = 10, .top = 46});

    auto& speech = page.make<BorderBox>();
    speech.setStyleName("speechPanel");
    place(speech, 26, 560, 750, 65);
    // The panel is 750 wide: back covers 656 to 694 and next 702 to 740, which leaves the same
    // margin of 10 as on the left. The words run from 58 to 648 and so fit between the buttons.
    for (const auto& [style, left] : {std::pair("Audio", 10.0), {"back", 656.0}, {"next", 702.0}}) {
        auto& button = speech.make<Button>();
        button.setStyleName(style);
        place(button, left, 13, 38, 38);
    }
    auto& words = speech.make<RichText>("First count the boxes.");
    words.setStyle("fontSize", 28);
    words.setStyle("verticalAlign", "middle");
    place(words, 58, 2, 590, 61);
}

// Draws one picture as each density class has it, all at the same size in pixels of the finest.
class Densities : public Control
{
public:
    explicit Densities(const QString& picture)
        : Control("Plain")
        , m_picture(style::StyleSheet::application().picture(picture))
    {
        // Room for three copies at twice the size and two gaps of 20. A picture of 20 x 20 needs
        // 160 x 40. It must agree with the steps in draw().
        setSize(2 * m_picture.size().width() * 3 + 40, 2 * m_picture.size().height());
    }

protected:
    void draw(QPainter& painter) override
    {
        double x = 0;
        for (const auto density : {style::Density::Dpi160, style::Density::Dpi240, style::Density::Dpi320}) {
            // The area comes from the picture's nominal size and not from the pixmap, so all three
            // copies are equally large whatever their pixel counts.
            const QRectF area({x, 0}, m_picture.size() * 2);
            const QPixmap pixmap = m_picture.pixmap(density);
            // The whole pixmap is stretched to the area, which makes the difference in detail
            // between the densities visible.
            painter.drawPixmap(area, pixmap, QRectF(pixmap.rect()));
            x += area.width() + 20;
        }
    }

private:
    style::Picture m_picture;
};

static void pictures(Group& page)
{
    double y = 20;
    double x = 40;
    for (const QString name :
         {"tick", "cross", "correctAnswerArrow", "audio", "next", "back", "busy", "working"}) {
        auto& row = gallerySection(page, x, y, name + ": 160, 240, 320 dpi, twice as large");
        // Created with new and not by make(), so the next line names the row as its parent, which
        // then deletes it.
        row.add(*new Densities(name));
        row.children().last()->setParent(&row);
        y += 145;
        // Four sections fit in a column, at y = 20, 165, 310 and 455; after that y is 600 and the
        // second column begins. The eight names fill both columns, and a ninth would land on the
        // fifth.
        if (y > 520) {
            y = 20;
            x = 560;
        }
    }
}

const QList<Page>& galleryPages()
{
    // Built on the first call and kept until the program ends, so the returned reference stays
    // valid. It stores just titles and functions; a page's controls are made when its function is
    // called with a group.
    static const QList<Page> pages{{"Buttons", buttons},       {"Text", texts},
                                   {"Inputs", inputs},         {"Lists", lists},
                                   {"Question", question},     {"Pictures", pictures},
                                   {"Movement", showMovement}, {"Messages", showMessages},
                                   {"Shell", showShell},       {"Courses", showCourseRows}};
    return pages;
}

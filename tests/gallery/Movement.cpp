/*
 * Shows movement in three sections. A small movie is built in memory from SVG drawings, and its
 * labelled frames stand in a row as clips. One more clip of the same symbol flies to and fro by
 * tweens, each of which starts the next when it ends. Below, rows of dots plot easing curves. The
 * clips share one artwork, and the symbol's number is looked up once by its exported name.
 */
#include "gallery/Pages.h"

#include "moviewriter/MovieBuilder.h"
#include "moviewriter/SvgPicture.h"
#include "platform/clips/Clip.h"
#include "platform/display/Tween.h"

// A bee whose wings are up in the first frame, out in the second and down in the third.
static std::shared_ptr<const clips::Artwork> bee()
{
    // The raw string needs its own delimiter, as the text contains a bracket followed by a quote,
    // which would end a plain one. %1 and %2 are the angles of the two wings.
    const QString drawing =
        R"svg(<svg xmlns="http://www.w3.org/2000/svg" width="120" height="100" viewBox="0 0 120 100">
        <g fill="#DCEDFB" stroke="#5BA5CC" stroke-width="3">
            <ellipse cx="62" cy="26" rx="13" ry="24" transform="rotate(%1 62 48)"/>
            <ellipse cx="62" cy="26" rx="13" ry="24" transform="rotate(%2 62 48)"/>
        </g>
        <ellipse cx="58" cy="62" rx="42" ry="28" fill="#FFD34D" stroke="#DE9A12" stroke-width="3"/>
        <path d="M46 36q-9 26 0 52M64 35q-8 27 0 54" fill="none" stroke="#1F2A44" stroke-width="9"/>
        <circle cx="85" cy="56" r="4.5" fill="#1F2A44"/>
        <path d="M80 68q7 7 13 -1" fill="none" stroke="#1F2A44" stroke-width="3.5" stroke-linecap="round"/>
        <path d="M84 37q2 -14 13 -17M92 42q7 -11 17 -10" fill="none" stroke="#1F2A44" stroke-width="3.5"/>
    </svg>)svg";
    movie::MovieBuilder builder;
    QList<movie::FrameContent> frames;
    for (const auto& [label, angle] : {std::pair("up", 12), {"out", 45}, {"down", 80}}) {
        // The first arg fills %1, the second %2. The division is one of integers: 80 gives -80 and
        // 26.
        const auto shapes = movie::shapesOfSvg(drawing.arg(-angle).arg(angle / 3).toUtf8());
        if (!shapes)
            qFatal("%s", qPrintable(shapes.error().message));
        movie::FrameContent frame{label, {}};
        // Every frame gets shapes of its own, the body included, since each drawing is parsed as a
        // whole.
        for (const movie::Shape& shape : *shapes) {
            movie::Instance part;
            part.character = builder.add(shape);
            frame.parts.append(part);
        }
        frames.append(frame);
    }
    // The name must match the one that showMovement looks up.
    builder.exportSymbol("bee", builder.addSprite(frames));
    return std::make_shared<const clips::Artwork>(builder.finish());
}

// Flies to and fro for as long as it lives.
static void fly(clips::Clip& bee, double left, double right)
{
    // The sign of the scale holds the direction: a positive one flies from left to right, a
    // mirrored one back.
    const bool isLeft = bee.scaleX() > 0;
    bee.setX(isLeft ? left : right);
    auto& flight = display::play({.target = &bee,
                                  .seconds = 2,
                                  .values = {{"x", isLeft ? right : left}},
                                  .easing = QEasingCurve::InOutQuad});
    // The clip is the context of the connection, so no further flight starts once it is gone.
    QObject::connect(&flight, &display::Animation::ended, &bee, [=, &bee] {
        // Mirrored, it stands on the other side of its place.
        const double width = bee.scaleX() * bee.width();
        bee.setScaleX(-bee.scaleX());
        fly(bee, left + width, right + width);
    });
}

void showMovement(display::Group& page)
{
    const auto artwork = bee();
    const int symbol = artwork->movie().symbols["bee"];

    auto& frames =
        gallerySection(page, 40, 20, "A symbol of an asset movie: its frames by label, one tinted");
    for (const QString label : {"up", "out", "down", "up", "up"}) {
        auto& clip = frames.make<clips::Clip>(artwork, symbol);
        clip.goTo(label);
    }
    // The fourth clip, the first of the two last "up" ones, so the untinted one stands right
    // beside it. The cast holds because this row contains nothing but clips.
    static_cast<clips::Clip*>(frames.children()[3])->setTint(QColor("#5BA5CC"));

    gallerySection(page, 40, 200, "A tween");
    // Made on the page and not in the section's row, since the tween sets its x and a row lays out
    // its children itself.
    auto& flying = page.make<clips::Clip>(artwork, symbol);
    flying.setY(240);
    fly(flying, 40, 900);

    gallerySection(page, 40, 380, "Easing: every tenth of a second of one second");
    double y = 410;
    for (const auto curve :
         {QEasingCurve::Linear, QEasingCurve::OutQuad, QEasingCurve::InOutQuad, QEasingCurve::OutBounce}) {
        auto& dots = page.make<display::DisplayObject>();
        dots.setPos(54, y);
        for (int i = 0; i <= 10; ++i) {
            dots.graphics().beginFill(QColor("#2474C6"));
            // Dividing by 10.0 keeps the fraction; by 10 it would be 0 for all dots but the last.
            // Halfway, the linear curve puts its dot at 300 and OutQuad at 450, as it has covered
            // 0.75 by then. Wide gaps mean fast movement.
            dots.graphics().drawCircle(600 * QEasingCurve(curve).valueForProgress(i / 10.0), 0, 6);
        }
        y += 32;
    }
}

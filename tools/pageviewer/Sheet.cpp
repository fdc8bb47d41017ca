/*
 * Draws pictures of questions without a window. pagePicture() and supportPictures() each build a
 * StagedSession, which waits until the question is loaded, bring the page into the wanted form and
 * take a snapshot. contactSheet() sets these pictures out in a grid, one row for each question.
 */
#include "Sheet.h"

#include "QuestionSession.h"
#include "platform/display/Stage.h"
#include "platform/text/Fonts.h"

#include <QCoreApplication>
#include <QPainter>

constexpr QSizeF pageSize(800, 650);

// The order here is the order of the first columns in contactSheet().
const QStringList& pageForms()
{
    static const QStringList forms{"live", "right", "wrong", "results"};
    return forms;
}

// A session whose panel lies on a stage of its own.
struct StagedSession
{
    StagedSession(const SampleActivity& activity, const model::ActivityData& question)
    {
        // The panel is on the stage before start(), which may render the page at once. Loading
        // ends through events, so they have to be processed while waiting.
        stage.add(session.panel());
        session.start(activity, question);
        while (session.state() == QuestionSession::State::Loading)
            QCoreApplication::processEvents();
    }

    QImage picture(display::Group& page, const QString& note, double scale)
    {
        page.validateNow();
        display::finishAllTweens();
        // Ending the tweens can change the page again, hence the second validation before the
        // snapshot.
        page.validateNow();
        QImage picture((pageSize * scale).toSize(), QImage::Format_RGB32);
        picture.fill(Qt::white);
        QPainter painter(&picture);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
        painter.drawImage(QRectF({0, 0}, pageSize * scale), page.snapshot(QRectF({0, 0}, pageSize), scale));
        // From here on the painter counts in page units, so the note sits 24 above the lower edge
        // at each scale.
        painter.scale(scale, scale);
        painter.setFont(text::font("Arial", 20));
        painter.setPen(QColor(0xA12D2D));
        painter.drawText(40, int(pageSize.height()) - 24, note);
        return picture;
    }

    // Declared before the session and so destroyed after it, while the panel belongs to the
    // session.
    display::Stage stage{pageSize};
    QuestionSession session;
};

QImage pagePicture(const SampleActivity& activity, const model::ActivityData& question, const QString& form,
                   double scale)
{
    StagedSession staged(activity, question);
    QuestionSession& session = staged.session;
    bool isShown = session.state() != QuestionSession::State::NoPage;
    // "right" and "results" both need the right answer; "live" is left unanswered.
    if (isShown && form != "live")
        isShown = session.answer(form != "wrong");
    if (isShown && form == "results")
        session.showResults();
    const QStringList missing = session.missingWidgets();
    const QString note = !missing.isEmpty() ? "There is no widget " + missing.join(", ") + " yet."
                         : !isShown         ? QString("Not reached: answer this page by hand.")
                                            : QString();
    return staged.picture(session.panel().activityContent(), note, scale);
}

QList<QImage> supportPictures(const SampleActivity& activity, const model::ActivityData& question,
                              double scale)
{
    StagedSession staged(activity, question);
    if (!staged.session.hasSupport())
        return {};
    render::SupportController& steps = staged.session.showSupport();
    display::Group& page = staged.session.panel().supportContent();
    QList<QImage> pictures{staged.picture(page, {}, scale)};
    // The first picture shows the step at which support opens, so a page with three steps gives
    // three pictures.
    while (steps.hasNext()) {
        steps.next();
        pictures.append(staged.picture(page, {}, scale));
    }
    return pictures;
}

QImage contactSheet(const SampleActivity& activity)
{
    constexpr double scale = 0.6;
    constexpr int gap = 8;
    // At 0.6 a page is 480 by 390 and a cell 488 by 398, gap included.
    const QSize cell = (pageSize * scale).toSize() + QSize(gap, gap);
    QList<QList<QImage>> rows;
    qsizetype columns = 0;
    for (const model::ActivityData& question : activity.questions) {
        QList<QImage> row;
        for (const QString& form : pageForms())
            row.append(pagePicture(activity, question, form, scale));
        row += supportPictures(activity, question, scale);
        // Rows differ in length with their support steps, and the longest sets the width.
        columns = std::max(columns, row.size());
        rows.append(row);
    }
    // The extra gap closes the right and lower edges: four columns and two rows make 1960 by 804.
    QImage sheet(int(columns) * cell.width() + gap, int(rows.size()) * cell.height() + gap,
                 QImage::Format_RGB32);
    sheet.fill(QColor(0x5BA5CC));
    QPainter painter(&sheet);
    for (int row = 0; row < rows.size(); ++row) {
        for (int column = 0; column < rows[row].size(); ++column)
            painter.drawImage(gap + column * cell.width(), gap + row * cell.height(), rows[row][column]);
    }
    return sheet;
}

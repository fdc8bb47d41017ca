#include "Sheet.h"

#include "QuestionSession.h"
#include "platform/display/Stage.h"
#include "platform/text/Fonts.h"

#include <QCoreApplication>
#include <QPainter>

constexpr QSizeF pageSize(800, 650);

const QStringList& pageForms()
{
    static const QStringList forms{"live", "right", "wrong", "results"};
    return forms;
}

QImage pagePicture(const SampleActivity& activity, const model::ActivityData& question, const QString& form,
                   double scale)
{
    display::Stage stage(pageSize);
    QuestionSession session;
    stage.add(session.panel());
    display::Group& page = session.panel().activityContent();
    session.start(activity, question);
    while (session.state() == QuestionSession::State::Loading)
        QCoreApplication::processEvents();
    bool isShown = session.state() != QuestionSession::State::NoPage;
    if (isShown && form != "live")
        isShown = session.answer(form != "wrong");
    if (isShown && form == "results")
        session.showResults();
    page.validateNow();
    display::finishAllTweens();
    page.validateNow();

    QImage picture((pageSize * scale).toSize(), QImage::Format_RGB32);
    picture.fill(Qt::white);
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(QRectF({0, 0}, pageSize * scale), page.snapshot(QRectF({0, 0}, pageSize), scale));
    const QStringList missing = session.missingWidgets();
    const QString note = !missing.isEmpty() ? "There is no widget " + missing.join(", ") + " yet."
                         : !isShown         ? QString("Not reached: answer this page by hand.")
                                            : QString();
    painter.scale(scale, scale);
    painter.setFont(text::font("Arial", 20));
    painter.setPen(QColor(0xA12D2D));
    painter.drawText(40, int(pageSize.height()) - 24, note);
    return picture;
}

QImage contactSheet(const SampleActivity& activity)
{
    constexpr double scale = 0.6;
    constexpr int gap = 8;
    const QSize cell = (pageSize * scale).toSize() + QSize(gap, gap);
    QImage sheet(int(pageForms().size()) * cell.width() + gap,
                 int(activity.questions.size()) * cell.height() + gap, QImage::Format_RGB32);
    sheet.fill(QColor(0x5BA5CC));
    QPainter painter(&sheet);
    for (int row = 0; row < activity.questions.size(); ++row) {
        for (int column = 0; column < pageForms().size(); ++column)
            painter.drawImage(gap + column * cell.width(), gap + row * cell.height(),
                              pagePicture(activity, activity.questions[row], pageForms()[column], scale));
    }
    return sheet;
}

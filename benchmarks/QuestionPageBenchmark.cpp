#include "platform/display/StageView.h"
#include "render/ShownPage.h"

#include <QTest>

// How fast a question page comes up and answers the finger.
class QuestionPageBenchmark : public QObject
{
    Q_OBJECT
private slots:
    void firstFrame();
    void tapOnAButtonOfAFullPage();
};

static model::ActivityData sampleQuestion()
{
    return *model::ActivityData::fromXml(sampleFile("everything-1.xml"));
}

// From the parsed question to its picture on the screen.
void QuestionPageBenchmark::firstFrame()
{
    ShownPage page(sampleFile("everything.act"), sampleQuestion());
    model::Trace::setSink({});
    display::StageView view(page.stage);
    view.resize(1280, 752);
    QBENCHMARK
    {
        page.prepare();
        page.renderer->renderActivityInto(page.container);
        page.container.validateNow();
        view.grab();
    }
}

// A page of eighty buttons; each tap chooses another one.
void QuestionPageBenchmark::tapOnAButtonOfAFullPage()
{
    QString file = "level 1\nquestion[0](40, 10, 700 x 40)\n";
    for (int i = 0; i < 80; ++i)
        file += QString("b%1 = button['%1'](%2, %3, 90 x 60) action=\"answer\" value=%1\n")
                    .arg(i)
                    .arg(i % 8 * 98)
                    .arg(60 + i / 8 * 65 % 590);
    ShownPage page(file, question("1", {"1"}));
    model::Trace::setSink({});
    display::StageView view(page.stage);
    view.resize(1280, 752);
    page.showLive();
    view.grab();
    int next = 0;
    QBENCHMARK
    {
        next = (next + 7) % 80;
        page.tap(*page.item("b" + QString::number(next)));
        page.container.validateNow();
        view.grab();
    }
}

QTEST_MAIN(QuestionPageBenchmark)
#include "QuestionPageBenchmark.moc"

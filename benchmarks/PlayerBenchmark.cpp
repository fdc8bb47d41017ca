#include "platform/display/StageView.h"
#include "player/Player.h"

// How fast the player answers the finger, up to the picture on the screen.
class PlayerBenchmark : public QObject
{
    Q_OBJECT
private slots:
    void nextQuestion()
    {
        Player player;
        display::StageView view(player.stage);
        player.open(1001);
        view.grab();
        int questions = 0;
        qint64 milliseconds = 0;
        while (questions < 9) {
            player.answer(true);
            view.grab();
            QElapsedTimer timer;
            timer.start();
            player.tap("submitBtn");
            view.grab();
            milliseconds += timer.elapsed();
            ++questions;
        }
        QTest::setBenchmarkResult(double(milliseconds) / questions, QTest::WalltimeMilliseconds);
    }

    // Only what changes is drawn, as on a device. Two presses.
    void keyOfTheKeypad()
    {
        Player player;
        display::StageView view(player.stage);
        view.show();
        player.open(1001);
        QBENCHMARK
        {
            player.tap("id7");
            player.tap("idDELETE");
        }
    }
};

QTEST_MAIN(PlayerBenchmark)
#include "PlayerBenchmark.moc"

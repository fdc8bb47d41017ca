#include "Player.h"

class ActivityViewerTest : public QObject
{
    Q_OBJECT
private slots:
    void fromTheFirstQuestionToTheSummary()
    {
        Player player;
        player.open(1001);
        player.picture("question");
        for (int i = 0; i < 10; ++i) {
            QCOMPARE(player.model().questionCount, i + 1);
            player.typeAnswer(i != 1);
            if (i == 1)
                player.picture("typed");
            player.tap("submitBtn");
            if (i < 2)
                player.picture(QString("marked%1").arg(i));
            player.tap("submitBtn"); // the same place goes on
        }
        QVERIFY(player.told.contains("ActivityResultEvent 90 1001 3 0"));
        player.picture("summary");
        player.tap("tryAgainBtn");
        QCOMPARE(player.model().questionCount, 1);
        player.tap("backBtn");
        QCOMPARE(player.told.last(), "SwitchToWFEvent");
    }

    // Every sample activity, as it looks when it opens.
    void pictures_data()
    {
        QTest::addColumn<int>("activity");
        for (int id = 1001; id <= 1010; ++id)
            QTest::addRow("%d", id) << id;
    }
    void pictures()
    {
        QFETCH(int, activity);
        Player player;
        player.open(activity);
        QCOMPARE(player.model().currentState(), player::PanelState::Submit);
        player.picture(QString::number(activity));
    }
};

QTEST_MAIN(ActivityViewerTest)
#include "ActivityViewerTest.moc"

/*
 * Checks how a GuidList reads questions from text line by line, sorts them into levels and draws
 * from them at random. The draws keep state from call to call, so the order of the calls within a
 * test matters. As the results are random, the checks rest on sets and on many repeated draws
 * rather than on one expected order.
 */
#include "player/model/GuidList.h"

#include <QTest>

using player::GuidList;

class GuidListTest : public QObject
{
    Q_OBJECT
private slots:
    void readsLineByLine()
    {
        // Level 1 must end up with AB12 alone. The line with its attributes in another order is
        // passed over, and level 12 must not be taken for level 1 by its first digit. Extra
        // attributes and mixed line ends do no harm.
        GuidList list("<questions>\r\n\r"
                      "  <question questionid=\"AB-12\" level=\"1\" type=\"3\" more=\"x\"/>\n"
                      "<question questionid=\"C\" level=\"2\" type=\"12\"/>\r\n"
                      "<question level=\"1\" questionid=\"order\" type=\"1\"/>\n"
                      "<question questionid=\"digits\" level=\"12\" type=\"1\"/>\n"
                      "<question questionid=\"beyond\" level=\"7\" type=\"1\"/>\n"
                      "<question questionid=\"Z\" level=\"0\" type=\"1\"/>");
        QCOMPARE(list.levels[1].size(), 1);
        QVERIFY(list.levels[1].contains("AB12"));
        QCOMPARE(list.levels[1].maxType(), 3);
        QCOMPARE(list.levels[2].guidsOfType(12).size(), 1);
        QCOMPARE(list.levels[3].size(), 0);
        QCOMPARE(list.randomGuid(3), std::optional<QString>("AB12")); // level 1 stands in
    }

    void drawsAllBeforeAnyAgain()
    {
        player::Level level;
        for (const char* guid : {"a", "b", "c", "d"})
            level.addGuid(guid, 1);
        // Four draws from four guids must give four different ones, and this has to hold again
        // each time the level starts over.
        for (int pass = 0; pass < 5; ++pass) {
            QSet<QString> drawn;
            for (int i = 0; i < 4; ++i)
                drawn << *level.randomGuid();
            QCOMPARE(drawn.size(), 4);
        }
        for (int i = 0; i < 9; ++i)
            QVERIFY(level.randomGuidExcluding("a") != QString("a"));
        GuidList resumed("<question questionid=\"A-1\" level=\"1\" type=\"1\"/>\n"
                         "<question questionid=\"B-2\" level=\"1\" type=\"1\"/>");
        // The hyphen is accepted here, while the guid comes back without it.
        resumed.setDrawn("A-1");
        QCOMPARE(resumed.randomGuid(1), std::optional<QString>("B2"));
        resumed.leaveOut("A1");
        for (int i = 0; i < 9; ++i)
            QCOMPARE(resumed.randomGuid(1), std::optional<QString>("B2"));
        player::Level repeated;
        // Leaving out a guid has to remove all three of its entries, or one of the nine draws
        // could still give it.
        for (const char* guid : {"a", "b", "a", "a"})
            repeated.addGuid(guid, 1);
        repeated.leaveOut("a");
        for (int i = 0; i < 9; ++i)
            QCOMPARE(repeated.randomGuid(), std::optional<QString>("b"));
        player::Level single;
        single.addGuid("a", 1);
        QCOMPARE(single.randomGuidExcluding("a"), std::nullopt);
        QCOMPARE(player::Level().randomGuid(), std::nullopt);
    }
};

QTEST_GUILESS_MAIN(GuidListTest)
#include "GuidListTest.moc"

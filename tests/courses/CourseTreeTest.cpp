/*
 * Feeds hand-made course records, as maps or through the AMF encoder and decoder, to
 * AMFCourse::populate and checks the tree of nodes that comes back. outline() turns a tree into
 * one short string, so a single comparison covers both nesting and order. The cases go from an
 * ordinary course to values that are no course, to a record that contains itself, and to the names
 * shown to testers.
 */
#include "courses/AMFCourse.h"
#include "platform/amf/Amf.h"

#include <QTest>

using namespace courses;

static QVariantMap item(int id, int index = 0)
{
    return {{"ItemID", id}, {"ItemIndex", index}, {"Name", "Add tens"}, {"CultureCode", "en_AU"}};
}

// GroupIndex falls as the id rises (21 gives -12, 23 gives -14), so a tree sorted by it would
// differ from one that keeps the list order.
static QVariantMap group(int id, const QString& name, int type, const QVariantList& items = {})
{
    return {{"GroupID", id},
            {"GroupName", name},
            {"GroupTypeID", type},
            {"GroupIndex", 9 - id},
            {"ItemList", items}};
}

// The ids of a node's children, with those of their children in brackets.
static QString outline(const CourseNode& node)
{
    QStringList parts;
    for (const CourseNode& child : node->children) {
        const QString below = outline(child);
        parts << QString::number(child->objectId) + (below.isEmpty() ? "" : "(" + below + ")");
    }
    return parts.join(' ');
}

class CourseTreeTest : public QObject
{
    Q_OBJECT

private slots:
    void nodesStandInTheOrderOfTheLists()
    {
        const QVariantMap second{
            {"UnitID", 2},
            {"UnitName", "Adding"},
            {"UnitIndex", 5},
            {"ItemList", QVariantList{item(13, 3), item(11, 1), item(12, 2)}},
            {"GroupList", QVariantList{group(21, "Test", 2, {item(15, 2), item(14, 1)}),
                                       group(22, "ARE YOU READY?", 3), group(23, "Something Easier", 4),
                                       group(24, "Are you ready", 3), group(25, "are you ready?", 3)}}};
        const QVariantMap first{{"UnitID", 1}, {"UnitIndex", 4}, {"ItemList", amf::null()}};
        const QVariantMap record{
            {"CourseID", 7}, {"CourseName", "Numbers"}, {"UnitList", QVariantList{second, first}}};
        const CourseNode course = AMFCourse::populate(amf::decode(amf::encode(record)).value());
        // Units and a unit's own items come out by rising index: 13, 11, 12 becomes 11 12 13.
        // Groups keep their list order, as do the items in a group (15 14). Type 3 groups named
        // "are you ready?" in upper or lower case move to the front, the later one first; 24 lacks
        // the question mark and stays.
        QCOMPARE(outline(course), "1 2(25 22 11 12 13 21(15 14) 23 24)");

        const CourseNode unit = course->children[1];
        QCOMPARE(unit->parent.lock(), course);
        QCOMPARE(unit->children[5]->children[0]->parent.lock(), unit->children[5]);
        QVERIFY(unit->children[5]->isTestCollection());
        QVERIFY(!unit->children[6]->isTestCollection());
        // Item 15 lies inside test collection 21, which the search skips unless its last argument
        // is false.
        QCOMPARE(GenericCourse::search(course, 15, GenericCourse::Item), CourseNode());
        QCOMPARE(GenericCourse::search(course, 15, GenericCourse::Item, false)->CultureCode, "en_AU");
        QCOMPARE(outline(course->copy()), outline(course));
    }

    void partOfACourseHasAParent()
    {
        const CourseNode course = AMFCourse::populate(QVariantMap{{"CourseID", 7}});
        QCOMPARE(AMFCourse::populate(item(1), false, course)->parent.lock(), course);
    }

    void anythingElseIsAnEmptyCourse()
    {
        for (const QVariant& value :
             {QVariant(), amf::null(), QVariant("text"), QVariant(QVariantMap{{"a", 1}})}) {
            QVERIFY(!AMFCourse::isCourse(value));
            // outline() dereferences the node, so populate has to return one even for these values
            // and not a null pointer.
            QCOMPARE(outline(AMFCourse::populate(value)), "");
        }
    }

    // A record that holds itself, and one list that stands for thousands.
    void hostileFilesStaySmall()
    {
        const auto unit = std::make_shared<amf::Object>("Unit");
        unit->members = {{"UnitID", 1}};
        unit->members["GroupList"] = QVariantList{amf::toValue(unit)};
        unit->members["UnitList"] = QVariantList{amf::toValue(unit)};
        // The record is followed once as a unit and once as a group, which has no GroupID and so
        // gets id 0; there the descent ends.
        QCOMPARE(outline(AMFCourse::populate(QVariantMap{{"UnitList", QVariantList{amf::toValue(unit)}}})),
                 "1(0)");
        unit->members.clear();

        const QVariantList items(2000, item(1));
        const QVariantList groups(2000, QVariantMap{{"GroupID", 1}, {"ItemList", items}});
        // Fully expanded this is 2000 * 2000 * 2000, eight billion items, from implicitly shared
        // lists of 6000 entries in all.
        const QVariantList units(2000, QVariantMap{{"UnitID", 1}, {"GroupList", groups}});
        QVERIFY(AMFCourse::populate(QVariantMap{{"UnitList", units}}));
    }

    void testersSeeTheIds()
    {
        QCOMPARE(AMFCourse::populate(item(17), true)->objectName, "17 - Add tens");
        QCOMPARE(AMFCourse::populate(item(17))->objectName, "Add tens");
    }
};

QTEST_GUILESS_MAIN(CourseTreeTest)
#include "CourseTreeTest.moc"

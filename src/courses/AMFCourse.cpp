/*
 * Builds a tree of GenericCourse nodes from an AMF record. populate() tells the kind of record by
 * its members and hands it to a Reader, whose methods each make a node and give children() the
 * method for the level below. One Reader serves the whole tree, so all branches draw on the same
 * allowance of nodes. A node gets its parent when it is made, and its own children after that.
 */
#include "courses/AMFCourse.h"

#include "platform/amf/Record.h"

namespace courses {

namespace {

// Reads one level after the other, so that records that hold each other end where a course ends. Shared
// records could still make a small file a huge tree: the number of nodes is limited.
class Reader
{
public:
    explicit Reader(bool isTestMode)
        : m_isTestMode(isTestMode)
    {
    }

    CourseNode course(const QVariant& record, const CourseNode& parent);
    CourseNode unit(const QVariant& record, const CourseNode& parent);
    CourseNode group(const QVariant& record, const CourseNode& parent);
    CourseNode item(const QVariant& record, const CourseNode& parent);

private:
    using Read = CourseNode (Reader::*)(const QVariant& record, const CourseNode& parent);

    CourseNodes children(const QVariant& record, const QString& list, const CourseNode& parent, Read read);

    const bool m_isTestMode;
    // Counts down for each child and is never refilled, so each tree needs a Reader of its own.
    int m_nodesLeft = 200'000;
};

} // namespace

static int number(const QVariant& record, const QString& member)
{
    return amf::toInt(amf::member(record, member));
}

// The prefix selects the members: "Unit" reads UnitID, UnitIndex and UnitName.
static CourseNode makeNode(int type, const QVariant& record, const CourseNode& parent, const QString& prefix)
{
    auto node = std::make_shared<GenericCourse>();
    node->objectType = type;
    node->objectId = number(record, prefix + "ID");
    node->index = number(record, prefix + "Index");
    node->objectName = amf::toText(amf::member(record, prefix + "Name"));
    node->parent = parent;
    return node;
}

static CourseNodes sorted(CourseNodes nodes)
{
    // Stable, so that nodes with the same index keep their order in the file.
    std::stable_sort(nodes.begin(), nodes.end(), [](const CourseNode& one, const CourseNode& other) {
        return one->index < other->index;
    });
    return nodes;
}

CourseNodes Reader::children(const QVariant& record, const QString& list, const CourseNode& parent, Read read)
{
    CourseNodes nodes;
    for (const QVariant& child : amf::toList(amf::member(record, list))) {
        // Once the allowance is used up, this ends every later list at its first child too: the
        // tree is cut short, not refused.
        if (--m_nodesLeft < 0)
            break;
        nodes << (this->*read)(child, parent);
    }
    return nodes;
}

CourseNode Reader::course(const QVariant& record, const CourseNode& parent)
{
    const CourseNode node = makeNode(GenericCourse::AmfCourse, record, parent, "Course");
    node->children = sorted(children(record, "UnitList", node, &Reader::unit));
    return node;
}

// The activities, and the groups after them; what asks whether the student is ready stands before all.
CourseNode Reader::unit(const QVariant& record, const CourseNode& parent)
{
    const CourseNode node = makeNode(GenericCourse::Unit, record, parent, "Unit");
    node->children = sorted(children(record, "ItemList", node, &Reader::item));
    // The activities are already sorted, and the groups go around them in the order of the file.
    // Activities a and b with the groups "more" and the ready one become ready, a, b, more.
    for (const CourseNode& group : children(record, "GroupList", node, &Reader::group)) {
        const bool isFirst = group->objectName.toLower() == GenericCourse::GroupReadyNameLowerCase;
        node->children.insert(isFirst ? 0 : node->children.size(), group);
    }
    return node;
}

CourseNode Reader::group(const QVariant& record, const CourseNode& parent)
{
    const CourseNode node = makeNode(GenericCourse::Group, record, parent, "Group");
    node->objectInformation = number(record, "GroupTypeID");
    // Not sorted, unlike the items directly in a unit: the order of the file counts.
    node->children = children(record, "ItemList", node, &Reader::item);
    return node;
}

CourseNode Reader::item(const QVariant& record, const CourseNode& parent)
{
    const CourseNode node = makeNode(GenericCourse::Item, record, parent, "Item");
    const QString name = amf::toText(amf::member(record, "Name"));
    // Replaces the name that makeNode() looked for under ItemName; items carry it as Name. In test
    // mode an item 12 called "Sums" reads "12 - Sums".
    node->objectName = m_isTestMode ? QString("%1 - %2").arg(node->objectId).arg(name) : name;
    node->CultureCode = amf::toText(amf::member(record, "CultureCode"));
    return node;
}

static bool has(const QVariant& record, const QString& member)
{
    return amf::member(record, member).isValid();
}

bool AMFCourse::isCourse(const QVariant& record)
{
    // Either member is enough, so a course without units still counts as one.
    return has(record, "CourseID") || has(record, "UnitList");
}

CourseNode AMFCourse::populate(const QVariant& record, bool isTestMode, const CourseNode& parent)
{
    Reader reader(isTestMode);
    // The lowest level is asked for first: a record with an ItemID is an item even if it also
    // names its unit or course.
    if (has(record, "ItemID"))
        return reader.item(record, parent);
    if (has(record, "GroupID"))
        return reader.group(record, parent);
    if (has(record, "UnitID"))
        return reader.unit(record, parent);
    if (isCourse(record))
        return reader.course(record, parent);
    return std::make_shared<GenericCourse>();
}

} // namespace courses

/*
 * Packs course nodes into a collection for the lists, unpacks them again, and builds the filters
 * that decide which rows a list keeps. nodeFilter turns a condition on a node into a filter on the
 * list's items, and the other functions supply the conditions. Conditions that drop duplicates
 * remember what they have seen, so a filter that has run once can't be used for a second pass.
 */
#include "courseviews/CourseLists.h"

#include "platform/values/Numbers.h"

#include <QRegularExpression>
#include <QSet>

namespace courseviews {

using courses::ActivityDataMergeInfo;
using courses::CourseNode;
using courses::CourseNodes;
using courses::GenericCourse;
using courses::GroupDataMergeInfo;
using courses::TopicDataMergeInfo;

std::shared_ptr<controls::Collection> listOf(const CourseNodes& nodes)
{
    auto array = std::make_shared<QVariantList>();
    for (const CourseNode& node : nodes)
        array->append(QVariant::fromValue(node));
    return std::make_shared<controls::Collection>(array);
}

CourseNodes nodesOf(const controls::Collection& list)
{
    CourseNodes nodes;
    for (int i = 0; i < list.length(); ++i)
        nodes.append(list.at(i).value<CourseNode>());
    return nodes;
}

CourseNodes withTestActivities(const CourseNodes& rows)
{
    // The children come right behind their test, which stays: A, T(a, b), B becomes A, T, a, b, B.
    // Only one level is opened.
    CourseNodes all;
    for (const CourseNode& row : rows) {
        all << row;
        if (row->isTestCollection())
            all << row->children;
    }
    return all;
}

template <typename Condition>
static Filter nodeFilter(Condition condition)
{
    // Items without a node, or with a null one, are dropped here, so conditions get a valid
    // reference. The lambda is mutable because conditions with a FirstTime change when called.
    return [condition](const QVariant& item) mutable {
        const auto node = item.value<CourseNode>();
        return node && condition(*node);
    };
}

// True the first time a key is asked for. Copies of a filter share what it has seen.
class FirstTime
{
public:
    bool operator()(const QString& key)
    {
        // The set's size tells whether the key was new: with "7" in it, another "7" leaves 1 > 1,
        // false, while "8" gives 2 > 1, true.
        const auto count = m_seen->size();
        return m_seen->insert(key), m_seen->size() > count;
    }

private:
    std::shared_ptr<QSet<QString>> m_seen = std::make_shared<QSet<QString>>();
};

Filter pageRows()
{
    return nodeFilter([](const GenericCourse& node) {
        const int type = node.objectInformation.toInt();
        const bool hasPage =
            node.objectType == GenericCourse::Group &&
            (type == courses::GroupType::SomethingEasier || type == courses::GroupType::SomethingHarder);
        return !hasPage && !(node.objectType == GenericCourse::Unit && node.isExcluded);
    });
}

static Filter activityWithId(const QString& text)
{
    const double id = numbers::fromText(text);
    return nodeFilter([id](const GenericCourse& node) {
        // Without a positive id nothing is found, so unusable text can't match nodes whose id is
        // 0.
        return id > 0 && node.objectId == id && node.dataAs<ActivityDataMergeInfo>();
    });
}

Filter searchResults(const QString& query)
{
    // "&&id=42" splits into "" and "42". What stands before the mark is ignored.
    const QStringList parts = query.split("&&id=");
    if (parts.size() > 1)
        return activityWithId(parts[1]);
    // Scripts without blanks begin a word with each letter.
    static const QString beginning =
        "(?:\\b|(?=[\\p{Han}\\p{Hiragana}\\p{Katakana}\\p{Thai}\\p{Lao}\\p{Khmer}]))";
    // The query is escaped, so "c++" is searched literally. With Unicode properties an accented
    // letter belongs to its word; otherwise "cole" would find "école".
    const QRegularExpression pattern(beginning + QRegularExpression::escape(query),
                                     QRegularExpression::CaseInsensitiveOption |
                                         QRegularExpression::UseUnicodePropertiesOption);
    return nodeFilter([pattern, isFirst = FirstTime()](const GenericCourse& node) mutable {
        const auto activity = node.dataAs<ActivityDataMergeInfo>();
        if (!activity)
            return false;
        const QString culture =
            activity->mappedCultureCode.isEmpty() ? node.CultureCode : activity->mappedCultureCode;
        // The key is noted before the name is compared, so the first row with a key decides for
        // all later ones.
        return isFirst(ActivityDataMergeInfo::keyOf(node.objectId, culture)) &&
               pattern.match(node.objectName).hasMatch();
    });
}

Filter taskRows()
{
    return nodeFilter([isFirst = FirstTime()](const GenericCourse& node) mutable {
        if (const auto topic = node.dataAs<TopicDataMergeInfo>())
            return topic->taskCount > 0;
        if (const auto test = node.dataAs<GroupDataMergeInfo>())
            return test->taskID > 0;
        const auto activity = node.dataAs<ActivityDataMergeInfo>();
        // The task is checked first, so a row without one doesn't use up the id for a later row
        // that has one.
        return activity && activity->taskID > 0 && isFirst(QString::number(node.objectId));
    });
}

Filter downloadRows()
{
    return nodeFilter([isFirst = FirstTime()](const GenericCourse& node) mutable {
        // A topic with 3 downloads, all 3 duplicated, fails 3 > 3 and is left out; with 2
        // duplicated it stays.
        if (const auto topic = node.dataAs<TopicDataMergeInfo>())
            return topic->downloadActCount() > topic->duplicatedDownloadActCount();
        const auto activity = node.dataAs<ActivityDataMergeInfo>();
        return activity && activity->requireUpdate &&
               isFirst(ActivityDataMergeInfo::keyOf(node.objectId, activity->mappedCultureCode));
    });
}

} // namespace courseviews

#pragma once

#include "courses/MergeInfo.h"

#include <QVariant>

namespace courses {

// What a group of a topic is; the type ids of the course files.
namespace GroupType {

enum : int {
    Test = 2,
    AreYouReady = 3,
    SomethingEasier = 4,
    SomethingHarder = 5,
};

} // namespace GroupType

// One node of the course as the lists show it: the course, a topic, a group or an activity.
class GenericCourse
{
public:
    enum ObjectType { AmfCourse = 0, Unit = 1, Group = 2, Item = 3 };

    // Group names, in lower case, by which the rows are labelled.
    static inline const QString GroupTestNameLowerCase = QStringLiteral("test");
    static inline const QString GroupReadyNameLowerCase = QStringLiteral("are you ready?");

    int objectType = AmfCourse;
    int objectId = 0;
    QString objectName;
    QVariant objectInformation; // a group's GroupType; the address of the whole course
    bool isExcluded = false;    // a topic that the class hides
    int index = 0;
    QString CultureCode; // of an activity
    std::weak_ptr<GenericCourse> parent;
    QList<std::shared_ptr<GenericCourse>> children;
    // What the central model knows about the node; the same record for every row of an activity.
    std::shared_ptr<MergeInfo> data;

    // The record as the kind that a node of this type carries; null for any other.
    template <typename Info>
    std::shared_ptr<Info> dataAs() const
    {
        return std::dynamic_pointer_cast<Info>(data);
    }

    // Whether it is played as one test, and shown as one row.
    bool isTestCollection() const;

    // The node and all below it, without their data. The copies keep the parents of the originals.
    std::shared_ptr<GenericCourse> copy() const;

    // The first node of that type and id, depth first. What lies in test collections is found only when the
    // search is told to look there.
    static std::shared_ptr<GenericCourse> search(const std::shared_ptr<GenericCourse>& node, int id, int type,
                                                 bool stopAtTestCollections = true);
};

using CourseNode = std::shared_ptr<GenericCourse>;
using CourseNodes = QList<CourseNode>;

} // namespace courses

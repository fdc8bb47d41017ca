#pragma once

#include "courses/GenericCourse.h"

namespace courses {

// A course file: one AMF value, whose records are known by their members, since their names differ from file
// to file.
//
//     course   CourseID, CourseName, UnitList
//     unit     UnitID, UnitName, UnitIndex, ItemList, GroupList
//     group    GroupID, GroupName, GroupTypeID, GroupIndex, ItemList
//     item     ItemID, ItemIndex, Name, CultureCode
struct AMFCourse
{
    // The tree of the record, which is any of these; anything else gives a bare node, an empty course.
    // Testers see the ids of items before their names. The parent, which does not learn of its new child, is
    // for records out of the middle of a course.
    static CourseNode populate(const QVariant& record, bool isTestMode = false,
                               const CourseNode& parent = {});

    // Whether the value is a whole course, possibly an empty one.
    static bool isCourse(const QVariant& record);
};

} // namespace courses

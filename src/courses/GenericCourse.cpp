/*
 * Copies and searches the course tree by recursion over the children, and tells test collections
 * from other nodes.
 */
#include "courses/GenericCourse.h"

namespace courses {

bool GenericCourse::isTestCollection() const
{
    const int type = objectInformation.toInt();
    return objectType == Group && (type == GroupType::Test || type == GroupType::AreYouReady);
}

CourseNode GenericCourse::copy() const
{
    auto result = std::make_shared<GenericCourse>(*this);
    // The shared pointer would otherwise tie the copy to the original's record.
    result->data.reset();
    for (CourseNode& child : result->children)
        child = child->copy();
    return result;
}

CourseNode GenericCourse::search(const CourseNode& node, int id, int type, bool stopAtTestCollections)
{
    if (node->objectType == type && node->objectId == id)
        return node;
    // Tested after the match, so a test collection can itself be found; nodes of the sought type
    // are not searched for nested ones.
    if (node->objectType == type || (stopAtTestCollections && node->isTestCollection()))
        return {};
    for (const CourseNode& child : node->children) {
        if (const CourseNode found = search(child, id, type, stopAtTestCollections))
            return found;
    }
    return {};
}

} // namespace courses

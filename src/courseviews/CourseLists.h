#pragma once

#include "courses/GenericCourse.h"
#include "platform/controls/Collection.h"

// What the lists of the course views show of the course. Each function gives a filter for one pass through
// the rows, in their order.
namespace courseviews {

using Filter = controls::Collection::Filter;

std::shared_ptr<controls::Collection> listOf(const courses::CourseNodes& nodes);
// What the list shows.
courses::CourseNodes nodesOf(const controls::Collection& list);
// The activities of a test can be tasks and need their packages as all others do, though the course shows
// only the test.
courses::CourseNodes withTestActivities(const courses::CourseNodes& rows);

// Everything but excluded topics, and the groups that have pages of their own.
Filter pageRows();
// The activities that a search finds: by the beginning of a word of their name, each once, or after "&&id="
// by their id, wherever they stand.
Filter searchResults(const QString& query);
// Tasks, each once, below the topics that hold them.
Filter taskRows();
// Activities that have to be downloaded, each once, below topics that have such activities of their own.
Filter downloadRows();

} // namespace courseviews

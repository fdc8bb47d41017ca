#pragma once

#include "platform/movie/Movie.h"

namespace movie {

// The areas that instances of one timeline cover: fills, and lines at their
// width. For telling what a touch hits.
QList<QPainterPath> outlines(const Movie& movie, const QList<Instance>& instances);

// What a mask lets through: one path around all its fills.
QPainterPath maskOutline(const Movie& movie, const Instance& mask);

} // namespace movie

#pragma once

#include "platform/movie/Movie.h"

class QPainter;

namespace movie {

// Draws one character at a frame (from 0) with its own origin at the painter's origin. Sprites inside it have
// played along since they were placed.
void paint(QPainter& painter, const Movie& movie, int character, int frame = 0,
           const ColorTransform& color = {});

// Draws instances of one timeline, from back to front, masks among them included.
void paint(QPainter& painter, const Movie& movie, const QList<Instance>& instances,
           const ColorTransform& color = {});

// What the drawing covers, strokes included, in the character's own coordinates. For the main timeline too
// this is its content; the stage is `Movie::stage`.
QRectF bounds(const Movie& movie, int character, int frame = 0);
QRectF bounds(const Movie& movie, const QList<Instance>& instances);

} // namespace movie

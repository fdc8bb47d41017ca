#pragma once

#include "platform/movie/Movie.h"

class QPainter;

namespace movie {

void paintText(QPainter& painter, const StaticText& text, const Movie& movie, const ColorTransform& color);
QRectF textBounds(const StaticText& text, const Movie& movie);

// Draws the field with its own text; put another one into `field.text` to show that.
void paintText(QPainter& painter, const TextField& field, const Movie& movie, const ColorTransform& color);

} // namespace movie

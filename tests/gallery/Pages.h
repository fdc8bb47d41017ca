#pragma once

#include "platform/display/Group.h"

#include <functional>

// The pages of the gallery. Each fills the group it is given, 1280 points wide.
struct Page
{
    QString name;
    std::function<void(display::Group&)> fill;
};

const QList<Page>& galleryPages();

// A captioned row for examples, placed at a point of the page.
display::Group& gallerySection(display::Group& page, double x, double y, const QString& caption);

void showMovement(display::Group& page);
void showMessages(display::Group& page);
void showShell(display::Group& page);
void showCourseRows(display::Group& page);

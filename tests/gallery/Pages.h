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

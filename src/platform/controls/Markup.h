#pragma once

#include <QString>

namespace controls {

// Brings the markup of activity texts into the form that Qt's text documents read. Known are p, br, b, i, u,
// li, sub, sup, and font with its face, size (in points) and colour; the text of other elements stays, but
// nothing in it can name a file, an address or a style.
QString documentMarkup(const QString& html);

} // namespace controls

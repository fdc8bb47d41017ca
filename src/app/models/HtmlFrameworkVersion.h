#pragma once

namespace app {

// The versions of the shared frameworks that an HTML activity needs.
struct HtmlFrameworkVersion
{
    int common = 2;
    int vendor = 1;

    bool operator==(const HtmlFrameworkVersion&) const = default;
};

} // namespace app

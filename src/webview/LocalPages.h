#pragma once

#include <QString>

namespace webview {

// Where the files lie that local pages may open by "applink:/" and "doclink:/".
struct LinkedFolders
{
    QString working = {};
    QString documents = {};
};

// Pages that a build may bring along; none does so far. They stand on the device as copies that know their
// place there and carry the page's side of the bridge; a new version of the application makes new ones.
class LocalPages
{
public:
    // As the application's own pages have them.
    static LocalPages& Instance();

    QString packagedFolder = ":/www";
    QString storageFolder = {}; // without one there are no copies
    QString documentsFolder = {};
    QString version = {};

    // Before a page is opened. Copies that could not be made are tried again at the next call.
    LinkedFolders prepare() const;
    // What a shown page has left for the moment; also when the student leaves it or the application.
    void clearTemporaryFiles() const;

private:
    bool copyAll(const LinkedFolders& folders) const;
};

} // namespace webview

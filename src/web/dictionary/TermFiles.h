#pragma once

#include "web/dictionary/ConceptTerm.h"

#include <QUrl>
#include <array>
#include <optional>

namespace dictionary {

// What the device keeps of a term, in the order of fetching.
enum class TermFile { PicturePage, Picture, DescriptionRecording, TermRecording };
inline constexpr std::array allTermFiles{TermFile::PicturePage, TermFile::Picture,
                                         TermFile::DescriptionRecording, TermFile::TermRecording};

// Where the files of the terms lie, on the device and at the school's host.
struct TermFiles
{
    QString folder; // on the device, ending in "/"
    QString assetsUrl;
    QString country;

    // Nothing for a term whose names lead out of the folder.
    std::optional<QString> localPath(TermFile file, const ConceptTerm& term) const;
    QUrl remoteAddress(TermFile file, const ConceptTerm& term) const;
    // Never kept.
    QUrl animationPage(const ConceptTerm& term) const;

    bool exists(TermFile file, const ConceptTerm& term) const;
    // The page with its picture.
    bool isStored(const ConceptTerm& term) const;
    // Enough for the term to be passed over when all are fetched.
    bool isBegun(const ConceptTerm& term) const;

private:
    QString relativePath(TermFile file, const ConceptTerm& term) const;
    QUrl address(const QString& relativePath) const;
};

} // namespace dictionary

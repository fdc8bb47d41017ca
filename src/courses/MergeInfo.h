#pragma once

#include "app/models/HtmlFrameworkVersion.h"

#include <QList>
#include <QString>
#include <memory>

// What the course lists show about a node beyond what the course file says. The central model writes these
// records, everybody else reads them.
namespace courses {

struct MergeInfo
{
    virtual ~MergeInfo() = default;

    int objectId = 0;
    QString objectName;
    int objectType = 0;
    int parentType = 0;
    // Under which results are filed. Another class may be the current one by the time the row is pressed.
    int classId = 0;
    int courseId = 0;

    // The student's results; 0 and null without any.
    int attempts = 0;
    int highScore = 0;
    QString highScoreDate;
    int firstAttemptScore = 0;
    int mostRecentAttemptScore = 0;
    int pointsCapCurrent = 0;

    // Takes the figures of a result record, which may be null.
    template <typename Result>
    void setReportItem(const std::shared_ptr<Result>& item)
    {
        const Result result = item ? *item : Result();
        attempts = result.Attempts;
        highScore = result.HighScore;
        highScoreDate = result.HighScoreDate;
        firstAttemptScore = result.FirstAttemptScore;
        mostRecentAttemptScore = result.MostRecentAttemptScore;
        pointsCapCurrent = result.PointsCapCurrent;
    }
};

// An activity in one culture. It has one record however often it stands in the course.
struct ActivityDataMergeInfo : MergeInfo
{
    QString cultureCode;
    QString mappedCultureCode; // the culture whose package is downloaded and played for this one
    // The first topic that holds it.
    QString topicName;
    int topicID = 0;
    int topicIndex = 0;
    int taskID = 0;       // 0 for none
    bool isHidden = true; // lies in excluded topics only

    bool IsMobile = false; // can be played on the device
    bool IsHtml = false;
    bool IsNewFramework = false;
    int Version = 0;
    app::HtmlFrameworkVersion htmlVersioning;
    bool requireUpdate = false; // the package is missing or incomplete
    bool downloading = false;   // queued, or being fetched

    // Addresses of what the package lacks. Whoever names them says by it whether it must be fetched.
    const QStringList& downloadFileList() const { return m_downloadFileList; }
    void setDownloadFileList(const QStringList& files)
    {
        m_downloadFileList = files;
        requireUpdate = !files.isEmpty();
        downloading = false;
    }

    // Another culture of the activity is served by the same package, and counts for both.
    bool isDuplicate = false;

    int listedTopicID = 0;          // under which its download is offered: the first that the class shows
    QList<int> includedTopicIDList; // each once, in the order of the course
    QList<int> includedGroupIDList; // test collections, one entry for each place
    int counter() const { return int(includedTopicIDList.size()); } // topics that hold it

    // By which the activity is known: its id, "_" and the culture code.
    QString key() const { return keyOf(objectId, cultureCode); }
    static QString keyOf(int activityId, const QString& cultureCode);

private:
    QStringList m_downloadFileList;
};

// A topic or a test collection. What it tells about downloads is counted from its activities when asked.
struct IGroupDataMergeInfo : MergeInfo
{
    // One entry for each place; a topic has each once, those of its groups included.
    QList<std::shared_ptr<const ActivityDataMergeInfo>> activities;

    int totalActCount() const { return int(activities.size()); }
    int mobileActCount() const;
    int downloadActCount() const; // of the mobile ones, those whose package is missing
    // Of these, the ones that count elsewhere: in an earlier place of their kind, or for another culture.
    int duplicatedDownloadActCount() const;

private:
    virtual bool isListedHere(const ActivityDataMergeInfo& activity) const = 0;
};

// A test collection, which is one row of the lists.
struct GroupDataMergeInfo : IGroupDataMergeInfo
{
    int objectSubType = 0; // a GroupType
    QString topicName;
    int topicID = 0;
    int topicIndex = 0;
    int taskID = 0; // 0 for none
    bool isHidden = true;

    bool IsMobile() const;
    bool requireUpdate() const { return IsMobile() && downloadActCount() > 0; }
    // Everything that is missing is on its way.
    bool downloading() const;

    // Keys of the activities whose package is missing: those that nobody has asked for yet, and those that
    // are queued or being fetched.
    QStringList downloadList() const { return missing(false); }
    QStringList downloadingList() const { return missing(true); }

private:
    bool isListedHere(const ActivityDataMergeInfo& activity) const override
    {
        return activity.includedGroupIDList.value(0) == objectId;
    }
    QStringList missing(bool downloading) const;
};

struct TopicDataMergeInfo : IGroupDataMergeInfo
{
    int taskCount = 0;

private:
    bool isListedHere(const ActivityDataMergeInfo& activity) const override
    {
        return activity.listedTopicID == objectId;
    }
};

} // namespace courses

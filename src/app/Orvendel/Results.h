#pragma once

#include "app/Orvendel/Service.h"

// A student's results, as the services tell them.
namespace app::wire {

struct StudentActivityResult : amf::Record
{
    int ID = 0;
    int Attempts = 0;
    int ActivityID = 0;
    int HighScore = 0;
    QString HighScoreDate;
    int FirstAttemptScore = 0;
    int SecondAttemptScore = 0;
    int ThirdAttemptScore = 0;
    int MostRecentAttemptScore = 0;
    int SecondMostRecentAttemptScore = 0;
    int ThirdMostRecentAttemptScore = 0;
    int PointsCapCurrent = 0;

    AMF_RECORD(ResponsesPackage, StudentActivityResult, amf::Record, ID, Attempts, ActivityID, HighScore,
               HighScoreDate, FirstAttemptScore, SecondAttemptScore, ThirdAttemptScore,
               MostRecentAttemptScore, SecondMostRecentAttemptScore, ThirdMostRecentAttemptScore,
               PointsCapCurrent)
};

struct StudentTestResult : amf::Record
{
    int ID = 0;
    int Attempts = 0;
    int HighScore = 0;
    QString HighScoreDate;
    int FirstAttemptScore = 0;
    int SecondAttemptScore = 0;
    int ThirdAttemptScore = 0;
    int MostRecentAttemptScore = 0;
    int SecondMostRecentAttemptScore = 0;
    int ThirdMostRecentAttemptScore = 0;
    int PointsCapCurrent = 0;

    AMF_RECORD(ResponsesPackage, StudentTestResult, amf::Record, ID, Attempts, HighScore, HighScoreDate,
               FirstAttemptScore, SecondAttemptScore, ThirdAttemptScore, MostRecentAttemptScore,
               SecondMostRecentAttemptScore, ThirdMostRecentAttemptScore, PointsCapCurrent)
};

struct Result : amf::Record
{
    List<std::shared_ptr<StudentActivityResult>> Activities;
    List<std::shared_ptr<StudentTestResult>> Tests;

    AMF_RECORD(ResponsesPackage, Result, amf::Record, Activities, Tests)
};

struct TestSummary : amf::Record
{
    int UserProfileID = 0;
    int CourseID = 0;
    int Attempts = 0;
    int TestCollectionID = 0;
    int HighScore = 0;
    QString HighScoreDate;
    int FirstAttemptScore = 0;
    int SecondAttemptScore = 0;
    int ThirdAttemptScore = 0;
    int MostRecentAttemptScore = 0;
    int SecondMostRecentAttemptScore = 0;
    int ThirdMostRecentAttemptScore = 0;

    AMF_RECORD(CurriculumPackage, TestSummary, amf::Record, UserProfileID, CourseID, Attempts,
               TestCollectionID, HighScore, HighScoreDate, FirstAttemptScore, SecondAttemptScore,
               ThirdAttemptScore, MostRecentAttemptScore, SecondMostRecentAttemptScore,
               ThirdMostRecentAttemptScore)
};

struct WeeklyStatistics : amf::Record
{
    int CurriculumMathScore = 0;
    int QuorraScore = 0;
    bool HasEarnedWeeklyCertificate = false;
    int WeeklyPoints = 0;
    int HofDailyPoints = 0;
    QString WeekStartDate;
    int GoldMedalCount = 0;
    int SilverMedalCount = 0;
    int BronzeMedalCount = 0;

    AMF_RECORD(CurriculumPackage, WeeklyStatistics, amf::Record, CurriculumMathScore, QuorraScore,
               HasEarnedWeeklyCertificate, WeeklyPoints, HofDailyPoints, WeekStartDate, GoldMedalCount,
               SilverMedalCount, BronzeMedalCount)
};

struct ShopCredit : amf::Record
{
    int GamePointCredit = 0;
    int HighScoreCredit = 0;
    int CertificateCredit = 0;

    int total() const { return GamePointCredit + HighScoreCredit + CertificateCredit; }

    AMF_RECORD(ResponsesPackage, ShopCredit, amf::Record, GamePointCredit, HighScoreCredit, CertificateCredit)
};

} // namespace app::wire

#pragma once

#include <QString>

// Actions of the activity player and of the synchronisation of results.
namespace app::ActivityCommanderEnum {

inline const QString SWITCH_TO_WF_EVENT = QStringLiteral("SwitchToWFEvent");
// creditTotal: text (a whole number), certificateType: int = -1, credit: ShopCredit = null
inline const QString SHOW_CREDIT_EVENT = QStringLiteral("ShowCreditEvent");
// event: a data event of type "RedownloadActivityEvent" whose data is the activity id as text
inline const QString REDOWNLOADACTIVITYEVENT = QStringLiteral("RedownloadActivityEvent");
inline const QString SWITCHTORESULTEVENT = QStringLiteral("SwitchToResultEvent");
// percent: int, activityId: int, classId: int, taskId: int
inline const QString ACTIVITYRESULT = QStringLiteral("ActivityResultEvent");
// percent: int, testCollectionId: int, classId: int, taskId: int
inline const QString TESTRESULT = QStringLiteral("TestResultEvent");
// event: QuestionLoadedEvent
inline const QString QUESTIONLOADEDEVENT = QStringLiteral("QuestionLoadedEvent");
inline const QString GOTOSUMMARYEVENT = QStringLiteral("GotoSummaryEvent");
// event
inline const QString TRYAGAINEVENT = QStringLiteral("TryAgainEvent");
// activityId: int, locale: text, questionGuid: text (without dashes and braces), questionXml: text
inline const QString SAVE_QUESTION_XML = QStringLiteral("SaveQuestionXML");
// activities: list, tests: list
inline const QString GET_ACTIVITY_SYNC_DATA = QStringLiteral("GET_ACTIVITY_SYNC_DATA");
// rows: the result of a results-store query
inline const QString SUBMIT_ACTIVITY_DATA = QStringLiteral("SUBMIT_ACTIVITY_DATA");
// rows: the result of a results-store query
inline const QString COMPLETE_ACTIVITY_DATA = QStringLiteral("COMPLETE_ACTIVITY_DATA");
// rows: the result of a results-store query
inline const QString SUBMIT_TEST_DATA = QStringLiteral("SUBMIT_TEST_DATA");
// rows: the result of a results-store query
inline const QString COMPLETE_TEST_DATA = QStringLiteral("COMPLETE_TEST_DATA");
// hasInternet: Boolean
inline const QString CONNECTION_DETECT = QStringLiteral("CONNECTION_DETECT");

} // namespace app::ActivityCommanderEnum

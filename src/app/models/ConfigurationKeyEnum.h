/*
 * Names the dotted keys under which the program requests configuration values and reads them back
 * from a ConfigurationVO. Two functions group the keys into requests: a short list for the login
 * screen, and a sign-in list that contains the short one. MainConfigModel uses the same constants
 * to look up what came back, so a key has to be in the requested list as well as defined here
 * before a value can be found under it.
 */
#pragma once

#include <QStringList>

// What the configuration service is asked for, by key.
namespace app::ConfigurationKeyEnum {

inline const QString AUTHENTICATIONSERVICEPATHURL = QStringLiteral("Shared.AuthenticationServicePathUrl");
inline const QString WRENFOLDSERVICEPATHURL = QStringLiteral("Shared.WrenfoldServicePathUrl");
inline const QString SPEECHSERVICEURL = QStringLiteral("Shared.SpeechServiceUrl");
inline const QString QUORRARESULTSSERVICEPATHURL = QStringLiteral("Shared.QuorraResultsServicePathUrl");
inline const QString EVENTSTATSSERVICEPATHURL = QStringLiteral("Shared.EventStatsServicePathUrl");
inline const QString LIVEFEEDSERVICEPATHURL = QStringLiteral("Shared.LiveFeedServicePathUrl");
inline const QString QUORRAMATCHSERVICEPATHURL = QStringLiteral("Shared.QuorraMatchServicePathUrl");
// The constant ends in URI but the key in Url; the string is what counts in a lookup.
inline const QString DUELRIXSTUDENTSERVICEURI = QStringLiteral("Shared.DuelrixStudentServiceUrl");
// MainConfigModel copies this and the next four values into the device store when a configuration
// arrives, so they outlast the configuration object.
inline const QString SYNCBATCHSIZE = QStringLiteral("OfflineMobile.SyncBatchSize");
inline const QString MAXSYNCRETRIES = QStringLiteral("OfflineMobile.MaxSyncRetries");
inline const QString OFFLINEEXPIRYDAY = QStringLiteral("OfflineMobile.ExpiryDays");
inline const QString OFFLINEEXPIRYWARNINGDAY = QStringLiteral("OfflineMobile.ExpiryWarningDays");
inline const QString OFFLINETIMEOUT = QStringLiteral("OfflineMobile.OfflineTimeout");
inline const QString CLICK_VIEW_API_TOKEN = QStringLiteral("ClickView.ApiToken");
inline const QString CLICK_VIEW_API_URL = QStringLiteral("ClickView.ApiUrl");
inline const QString SKYBACKGROUND = QStringLiteral("Theme.SkyBackground");
inline const QString ASSESSMENT_URL = QStringLiteral("Shared.HtmlAssessmentStudentViewUrl");
inline const QString HTML_QUORRA_URL = QStringLiteral("Shared.HtmlQuorraUrl");
inline const QString TERMS_CONDITIONS_URL = QStringLiteral("Mobile.TermsConditionsURL");
inline const QString VELTRANO_TRIAL_URL = QStringLiteral("Mobile.VeltranoHomeTrialURL");
inline const QString SSO_CONFIGURATION_URL = QStringLiteral("Mobile.SSOConfigurationURL");

// Set by this program in every record it fetches: where it came from, and true.
inline const QString CURRENT_END_POINT = QStringLiteral("ENTRY_POINT");
// Neither list below contains this key or the one above, because the program supplies both values
// itself.
inline const QString IS_MOBILE = QStringLiteral("isMobile");

// For the login screen.
inline QStringList appInitConfigList()
{
    // Built anew on each call, so a caller may change its copy.
    return {TERMS_CONDITIONS_URL, VELTRANO_TRIAL_URL, SSO_CONFIGURATION_URL};
}

// For a sign-in.
inline QStringList wrenfoldConfigList()
{
    // The 18 keys here and the 3 of the login screen make 21. The login keys are asked for again
    // because a new configuration replaces the earlier one whole, and their addresses would
    // otherwise be missing after a sign-in.
    return QStringList{AUTHENTICATIONSERVICEPATHURL,
                       WRENFOLDSERVICEPATHURL,
                       SPEECHSERVICEURL,
                       QUORRARESULTSSERVICEPATHURL,
                       EVENTSTATSSERVICEPATHURL,
                       LIVEFEEDSERVICEPATHURL,
                       QUORRAMATCHSERVICEPATHURL,
                       DUELRIXSTUDENTSERVICEURI,
                       SYNCBATCHSIZE,
                       MAXSYNCRETRIES,
                       OFFLINEEXPIRYDAY,
                       OFFLINEEXPIRYWARNINGDAY,
                       OFFLINETIMEOUT,
                       CLICK_VIEW_API_TOKEN,
                       CLICK_VIEW_API_URL,
                       SKYBACKGROUND,
                       ASSESSMENT_URL,
                       HTML_QUORRA_URL} +
           appInitConfigList();
}

} // namespace app::ConfigurationKeyEnum

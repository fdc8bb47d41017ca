/*
 * Turns the namespaces and endpoints of a configuration into its list of remote sources, and
 * answers lookups of course settings by name. The three serviceSetting() methods share
 * remoteSource(), which gives each entry the Fluorine type, so they differ only in the fields they
 * pass. A list is built from the current fields on each call: an endpoint written later shows only
 * in a list asked for after that.
 */
#include "app/models/ServiceConfigs.h"

#include "preferences/DevicePreferenceKeyEnum.h"

namespace app {

namespace Key = preferences::DevicePreferenceKeyEnum;

static ServiceEntityCollection remoteSource(const QString& alias, const QString& source,
                                            const QString& endPoint)
{
    return {
        .alias = alias, .serviceType = RemoteSingleton::FLUORINETYPE, .source = source, .endPoint = endPoint};
}

QList<ServiceEntityCollection> LoginServiceConfigs::serviceSetting() const
{
    return {remoteSource(alias, authNamespace, authEndpoint)};
}

QList<ServiceEntityCollection> SyncServiceConfigs::serviceSetting() const
{
    return {remoteSource(alias, curriculumNamespace, curriculumEndpoint)};
}

QList<ServiceEntityCollection> CourseServiceConfigs::serviceSetting() const
{
    // The profile service is required: without its namespace or endpoint the list is empty, even
    // if a Duelrix endpoint is set.
    if (studentUserProfileNamespace.isEmpty() || studentUserProfileEndpoint.isEmpty())
        return {};
    QList<ServiceEntityCollection> sources{
        remoteSource(studentAlias, studentUserProfileNamespace, studentUserProfileEndpoint)};
    if (!duelrixStudentEndpoint.isEmpty()) {
        sources.append(remoteSource(RemoteSingleton::DuelrixStudentService, duelrixStudentNamespace,
                                    duelrixStudentEndpoint));
    }
    return sources;
}

QVariant CourseServiceConfigs::member(const QString& name) const
{
    static const QMap<QString, QString> stored{
        {"themeXMLFile", Key::THEME_XML_URL},
        {"themeAssets", Key::THEME_ASSETS_URL},
        {"myCharacterAssetURL", Key::CHARACTER_ASSET_URL},
        {"myCharacterXMLURL", Key::CHARACTER_XML_URL},
        {"myGameURL", Key::GAME_XML_URL},
        {"problemSolvingURL", Key::PROBLEMSOLVING_XML_URL},
        {"questionAssetPathURL", Key::QUESTION_ASSET_URL},
        {"activityAssetURL", Key::ACTIVITY_ASSET_URL},
        {"activityFrameworkURL", Key::ACTIVITY_FRAMEWORK_URL},
    };
    if (name == u"duelrixAlias")
        return duelrixStudentEndpoint.isEmpty() ? amf::null() : RemoteSingleton::DuelrixStudentService;
    // A name from the table never reaches the base class: without a device store it gives null.
    if (const auto key = stored.constFind(name); key != stored.constEnd())
        return devicePref ? devicePref->getPreference(*key) : amf::null();
    return IServiceConfigs::member(name);
}

// Assigning a fresh object resets every field, the base class's included, so a new field needs no
// line here.
void CourseServiceConfigs::cleanUp()
{
    *this = CourseServiceConfigs();
}

} // namespace app

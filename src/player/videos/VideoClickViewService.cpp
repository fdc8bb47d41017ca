/*
 * Asks a video service over the network for the description of one video and reads the JSON answer
 * into chapters and streams. getVideoLink sends the request and passes the outcome to its handler;
 * the body of an answer goes through fromJson first. Choosing the stream is a separate step, left
 * to whoever receives the description.
 */
#include "player/videos/VideoClickViewService.h"

#include "app/models/ConfigurationKeyEnum.h"
#include "platform/net/Address.h"
#include "platform/values/Json.h"

#include <QJsonArray>
#include <QJsonObject>

namespace player {

static VideoChapter chapterOf(const QJsonObject& json)
{
    // A missing field, or one of another type, becomes an empty text or 0 and does not fail; a
    // duration of 12.9 is cut to 12.
    VideoChapter chapter{json["title"].toString(), int(json["duration"].toDouble()), {}};
    for (const QJsonValue& resolution : json["resolutions"].toArray()) {
        if (resolution["available"].toBool())
            chapter.resolutions.append({QUrl(resolution["url"].toString()), resolution["name"].toString()});
    }
    return chapter;
}

Result<VideoDescription> VideoDescription::fromJson(const QByteArray& text)
{
    const QJsonObject json = values::readJson(text).object();
    // An empty array of chapters passes here and fails later, in stream().
    if (!json["chapters"].isArray())
        return failure(Error::Kind::Damaged, "The video service's answer describes no video.");
    VideoDescription description{json["title"].toString(), int(json["duration"].toDouble()), {}};
    for (const QJsonValue& chapter : json["chapters"].toArray())
        description.chapters.append(chapterOf(chapter.toObject()));
    return description;
}

Result<QUrl> VideoDescription::stream() const
{
    if (chapters.isEmpty() || chapters[0].resolutions.isEmpty())
        return failure(Error::Kind::NotFound, "The video has no stream that can be played.");
    const QUrl url = chapters[0].resolutions[0].url;
    if (!net::isWebAddress(url))
        return failure(Error::Kind::Refused, "The video does not come from the web.");
    return url;
}

VideoClickViewService::VideoClickViewService(net::Network& network, const app::MainConfigModel& config)
    : m_network(network)
    , m_config(config)
{
}

void VideoClickViewService::getVideoLink(const QString& videoId, const Handler& handler)
{
    namespace Key = app::ConfigurationKeyEnum;
    const QString address = m_config.getServiceUrl(Key::CLICK_VIEW_API_URL);
    const QString token = m_config.getServiceUrl(Key::CLICK_VIEW_API_TOKEN); // never to be logged
    // Encoding keeps a "/" or "?" in the id from changing the path; the result is plain ASCII, so
    // Latin-1 loses nothing.
    net::Request request = net::get(QUrl(address + QString::fromLatin1(QUrl::toPercentEncoding(videoId))));
    request.contentType = "application/json";
    request.headers = {{"x-webplayer-auth-token", token.toLatin1()}};
    m_transfer = m_network.send(request, [this, handler](const net::Outcome& outcome) {
        // Emptied before the handler runs, so a handler that calls getVideoLink again keeps the
        // new transfer in m_transfer.
        const auto transfer = std::exchange(m_transfer, {}); // alive until the handler is done
        if (outcome)
            handler(VideoDescription::fromJson(outcome->body));
        else
            handler(tl::unexpected(Error(outcome.error())));
    });
}

} // namespace player

#pragma once

#include "app/models/MainConfigModel.h"
#include "platform/net/Network.h"

namespace player {

struct VideoStream
{
    QUrl url;
    QString name; // of its resolution
};

struct VideoChapter
{
    QString title;
    int duration = 0;
    QList<VideoStream> resolutions; // only those that are available
};

struct VideoDescription
{
    QString title;
    int duration = 0;
    QList<VideoChapter> chapters;

    // Fails when the text is no description.
    static Result<VideoDescription> fromJson(const QByteArray& json);
    // The stream to play: the first one of the first chapter. Films are played from the web only.
    Result<QUrl> stream() const;
};

// Asks the outside video service what there is to play for a video's id.
class VideoClickViewService
{
public:
    VideoClickViewService(net::Network& network, const app::MainConfigModel& config);

    // One answer to each request; none to a request that was replaced or cancelled.
    using Handler = std::function<void(const Result<VideoDescription>&)>;
    void getVideoLink(const QString& videoId, const Handler& handler);
    void cancel() { m_transfer.reset(); }

private:
    net::Network& m_network;
    const app::MainConfigModel& m_config;
    net::Network::Transfer m_transfer;
};

} // namespace player

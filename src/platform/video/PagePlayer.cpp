#include "platform/video/Player.h"

namespace video {

// The page reports by the scheme that the application keeps for calls from pages.
static const char page[] = R"(<!doctype html>
<meta charset="utf-8">
<style>
  html, body { margin: 0; height: 100%; background: black; overflow: hidden }
  video { width: 100%; height: 100%; outline: none }
</style>
<video src="%1" autoplay controls controlslist="nodownload nofullscreen" disablepictureinpicture></video>
<script>
  const video = document.querySelector('video');
  const report = (event, text) => video.addEventListener(event, () => { location.href = 'vevev:video/' + text; });
  report('playing', 'started');
  report('ended', 'finished');
  report('error', 'failed');
</script>
)";

PagePlayer::PagePlayer(web::Browser& browser)
    : m_view(browser.makeView())
{
    m_view->setVisible(false);
    m_view->mayNavigate = [this](const QUrl& address) { return hear(address); };
}

void PagePlayer::load(const QUrl& stream)
{
    // Encoded whole, so that no address can leave its place in the page.
    const QString source = QString::fromLatin1(stream.toEncoded()).toHtmlEscaped();
    const QByteArray content = QString::fromLatin1(page).arg(source).toUtf8();
    m_view->load(QUrl("data:text/html;base64," + QString::fromLatin1(content.toBase64())));
}

void PagePlayer::show(const QRectF& rectangle)
{
    m_view->setRectangle(rectangle);
    m_view->setVisible(true);
}

void PagePlayer::hide()
{
    m_view->setVisible(false);
    m_view->load(QUrl("about:blank")); // also stops a film that has not begun yet
}

bool PagePlayer::hear(const QUrl& report)
{
    const QString text = report.path();
    if (text == "video/started")
        emit started();
    else if (text == "video/finished")
        emit finished();
    else if (text == "video/failed")
        emit failed();
    return false;
}

} // namespace video

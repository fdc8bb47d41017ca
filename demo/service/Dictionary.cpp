// The data host of the maths dictionary. Each term has one drawing; its picture, its page and its animation
// are made of it when a device asks for them.

#include "demo/service/Pictures.h"
#include "demo/service/Readable.h"
#include "demo/service/Service.h"
#include "platform/files/Files.h"

#include <QBuffer>
#include <QImage>
#include <QPainter>
#include <QRegularExpression>
#include <httplib.h>

namespace service {

// The style lets a picture or an inline drawing fill the window without scroll bars.
static QByteArray pageWith(const QByteArray& body)
{
    return "<!doctype html>\n<meta charset=\"utf-8\">\n<style>body { margin: 0; text-align: center; "
           "overflow: "
           "hidden } img, svg { width: 100vw; height: 100vh; object-fit: contain }</style>\n" +
           body;
}

// The parts of the drawing appear one after the other.
static QByteArray animationOf(const QByteArray& drawing)
{
    // The drawing is put into the page itself, not linked, so that the script can reach its
    // top-level parts. Part 3 waits 1,500 ms and takes 600 ms to come in; "backwards" keeps it
    // hidden while it waits.
    return pageWith(drawing + R"(<script>
document.querySelectorAll('svg > *').forEach((part, index) => part.animate(
    [{ opacity: 0, transform: 'translateY(-20px)' }, { opacity: 1, transform: 'none' }],
    { duration: 600, delay: 500 * index, fill: 'backwards', easing: 'ease-out' }));
</script>)");
}

// JPG has no transparency, so the drawing is laid on white first.
static QByteArray onPaper(const QByteArray& png)
{
    const QImage drawing = QImage::fromData(png);
    QImage picture(drawing.size(), QImage::Format_RGB32);
    picture.fill(Qt::white);
    // The painter is a temporary and ends with this statement, so the picture is finished before
    // it is saved.
    QPainter(&picture).drawImage(0, 0, drawing);
    QByteArray jpg;
    QBuffer buffer(&jpg);
    picture.save(&buffer, "JPG", 90);
    return jpg;
}

// Finds the content for a path below the dictionary, or nothing. "html5/level2/sum_image.html"
// gives the name "sum" and the type "html": the name is matched as short as possible, which leaves
// "_image" out of it. Level and folder do not change which drawing is used.
static std::optional<QByteArray> dictionaryFile(const QString& path)
{
    static const QString folder = dataFolder() + "/dictionary/";
    static const QRegularExpression pattern(
        "^(images|html5|sound(?:/terms)?/\\w+)/level\\d/([^/]+?)(_image)?\\.(\\w+)$");
    const auto read = [](const QString& name) {
        const auto content = files::safeJoin(folder, {}, name).and_then(files::readFile);
        return content ? std::optional(*content) : std::nullopt;
    };
    if (path == u"terms.txt")
        return read(path);
    const auto match = pattern.match(path);
    const QString name = match.captured(2), type = match.captured(4);
    if (type == u"jpg") { // whose names have no apostrophes
        const auto png = pictures::png(folder, name == u"pythagorasrule" ? "pythagoras'rule" : name);
        return png ? std::optional(onPaper(*png)) : std::nullopt;
    }
    // The drawing decides whether a term exists, so a sound or page of an unknown term is not
    // found either. A path that does not match the pattern ends here as well.
    const auto drawing = match.hasMatch() ? read(name + ".svg") : std::nullopt;
    if (!drawing)
        return {};
    if (type == u"mp3")
        return files::readFile(dataFolder() + "/media/chime.mp3").value_or(QByteArray());
    // The page names its picture without the apostrophe: "pythagoras'rule" becomes
    // "pythagorasrule.jpg", which the branch for pictures above turns back.
    return path.startsWith("html5")
               ? animationOf(*drawing)
               : pageWith("<img src=\"" + QString(name).remove('\'').toUtf8() + ".jpg\">");
}

void Service::addDictionaryRoutes()
{
    m_server->Get("/dictionary/(.+)", [this](const httplib::Request& request, httplib::Response& response) {
        const QString path = QString::fromStdString(request.matches[1]);
        const auto content = dictionaryFile(path);
        if (content)
            send(response, *content, path.endsWith(".html") ? "text/html" : "application/octet-stream",
                 m_troubles->next(path));
        else
            response.status = 404;
    });
}

} // namespace service

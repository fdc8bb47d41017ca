/*
 * Turns SVG drawings into PNG bytes when they are asked for. Both public functions find a source,
 * by plain name or by the key of a face part, and pass its bytes to one rendering helper. A source
 * that is missing and one that is no valid SVG therefore end alike, in nothing.
 */
#include "demo/service/Pictures.h"

#include "demo/service/Readable.h"
#include "platform/files/Files.h"

#include <QBuffer>
#include <QDir>
#include <QImage>
#include <QJsonArray>
#include <QPainter>
#include <QRegularExpression>
#include <QSvgRenderer>

namespace service::pictures {

static std::optional<QByteArray> drawn(const QByteArray& source)
{
    QSvgRenderer renderer(source);
    if (!renderer.isValid())
        return {};
    QImage image(renderer.defaultSize(), QImage::Format_ARGB32_Premultiplied);
    image.fill(Qt::transparent);
    QPainter painter(&image);
    renderer.render(&painter);
    painter.end();
    QByteArray png;
    QBuffer buffer(&png);
    image.save(&buffer, "PNG");
    return png;
}

std::optional<QByteArray> png(const QString& folder, const QString& name)
{
    const auto source = files::safeJoin(folder, {}, name + ".svg").and_then(files::readFile);
    return source ? drawn(*source) : std::nullopt;
}

// The item that a number from 1 up falls on when few take turns.
template <typename List>
static auto inTurn(const List& list, int number)
{
    // 0 and 1 both give the first item; with 3 items, 4 gives index 3 % 3 = 0 again. The list must
    // not be empty, as its size is the divisor.
    return list.at(std::max(0, number - 1) % list.size());
}

std::optional<QByteArray> facePart(const QString& folder, const QString& key)
{
    static const QRegularExpression pattern("^(?:[MF]-)?([a-z]+)(?:-(\\d+))?-(\\d+)$");
    static const QHash<QString, QString> sharedColours = {
        {"hairback", "hair"}, {"hat", "cloth"}, {"hatback", "cloth"}};
    const auto match = pattern.match(key);
    const QString part = match.captured(1);
    // Sorted, so that a style number keeps meaning the same drawing. The order is that of text:
    // "hair-10.svg" comes before "hair-2.svg".
    const QStringList drawings = QDir(folder).entryList({part + "-*.svg"}, QDir::Files, QDir::Name);
    if (!match.hasMatch() || drawings.isEmpty())
        return {};
    const int colour = match.captured(3).toInt();
    // A key with one number, as "eyes-3", uses it for both style and colour.
    const int style = match.captured(2).isEmpty() ? colour : match.captured(2).toInt();
    QByteArray source = files::readFile(folder + '/' + inTurn(drawings, style)).value_or(QByteArray());
    const QJsonArray colours = readFile(folder + "/colours.json", {})
                                   .value_or(QJsonObject())[sharedColours.value(part, part)]
                                   .toArray();
    if (!colours.isEmpty())
        source.replace("{colour}", inTurn(colours, colour).toString().toUtf8());
    return drawn(source);
}

} // namespace service::pictures

/*
 * Turns a folder into a movie in two passes over one MovieBuilder: first the picture files, then
 * the symbols of the manifest. Both passes register their results by name, and manifest parts look
 * up their symbols there, so a symbol must be registered before it is used. Frames with a delay
 * are expanded into plain frames before their parts are built. The first error ends the build and
 * is handed up to the caller.
 */
#include "Manifest.h"

#include "moviewriter/MovieBuilder.h"
#include "moviewriter/SvgPicture.h"

#include <QDir>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace {

const QString manifestName = QStringLiteral("movie.json");

Result<QByteArray> contents(const QString& path)
{
    QFile file(path);
    if (!file.open(QIODevice::ReadOnly))
        return failure(Error::Kind::NotFound, path + ": " + file.errorString());
    return file.readAll();
}

// Serves for one build: the builder and both tables fill up along the way, and build finishes the
// movie at its end.
class FolderBuilder
{
public:
    explicit FolderBuilder(const QString& folder)
        : m_folder(folder)
    {
    }

    Result<movie::Movie> build();

private:
    Result<void> addFile(const QFileInfo& file);
    Result<void> addSymbols(const QJsonArray& symbols);
    Result<int> addSymbol(const QJsonObject& symbol);
    Result<movie::Instance> part(const QJsonObject& description);
    int textField(const QJsonObject& description);
    // Registers a finished character under its name. A later symbol of the same name takes its
    // place for the parts that follow.
    void name(const QString& name, int character);

    QDir m_folder;
    movie::MovieBuilder m_builder;
    QHash<QString, int> m_known; // symbols
    // Maps a font's name and style to its character number, so that text fields of the same face
    // share one font.
    QHash<QString, int> m_fonts;
};

Result<movie::Movie> FolderBuilder::build()
{
    // The files come first so that the manifest can use each of them, and sorted by name so that
    // the order of characters does not depend on the file system.
    for (const QFileInfo& file : m_folder.entryInfoList({"*.svg", "*.png"}, QDir::Files, QDir::Name)) {
        if (const auto added = addFile(file); !added)
            return tl::unexpected(added.error());
    }
    if (m_folder.exists(manifestName)) {
        const auto text = contents(m_folder.filePath(manifestName));
        if (!text)
            return tl::unexpected(text.error());
        QJsonParseError problem;
        // Text that cannot be parsed gives an empty object here, so taking the object before the
        // error is checked does no harm.
        const auto manifest = QJsonDocument::fromJson(*text, &problem).object();
        if (problem.error != QJsonParseError::NoError)
            return failure(Error::Kind::Damaged, manifestName + ": " + problem.errorString());
        if (const auto added = addSymbols(manifest["symbols"].toArray()); !added)
            return tl::unexpected(added.error());
    }
    return m_builder.finish();
}

// Names with a leading "_" are entered in m_known like the others and are only left out of the
// exports.
void FolderBuilder::name(const QString& name, int character)
{
    m_known.insert(name, character);
    if (!name.startsWith('_'))
        m_builder.exportSymbol(name, character);
}

// Wraps a picture in a sprite of one unlabelled frame. A PNG gives one part; an SVG gives one for
// each shape, in the order in which the shapes are returned.
Result<void> FolderBuilder::addFile(const QFileInfo& file)
{
    QList<movie::Instance> parts;
    const auto addPart = [&](const movie::Character& character) {
        movie::Instance instance;
        instance.character = m_builder.add(character);
        parts.append(instance);
    };
    if (file.suffix() == "png") {
        const QImage image(file.filePath());
        if (image.isNull())
            return failure(Error::Kind::Damaged, file.filePath() + " is no picture.");
        addPart(image);
    } else {
        const auto svg = contents(file.filePath());
        // An error in reading is passed on in the place of the shapes, so the one test below
        // covers both reading and parsing.
        const auto shapes = svg ? movie::shapesOfSvg(*svg) : tl::unexpected(svg.error());
        if (!shapes)
            return failure(shapes.error().kind, file.filePath() + ": " + shapes.error().message);
        for (const movie::Shape& shape : *shapes)
            addPart(shape);
    }
    // Only the last ending is dropped: "jar.big.svg" is named "jar.big".
    name(file.completeBaseName(), m_builder.addSprite({{{}, parts}}));
    return {};
}

Result<void> FolderBuilder::addSymbols(const QJsonArray& symbols)
{
    for (const QJsonValue& symbol : symbols) {
        const auto added = addSymbol(symbol.toObject());
        if (!added)
            return tl::unexpected(added.error());
        // The name is entered only after the symbol is complete, so a symbol cannot contain
        // itself; its own name inside it finds an earlier symbol or fails.
        name(symbol["name"].toString(), *added);
    }
    return {};
}

// A part on its way: the numbers that both descriptions give pass from one to the other.
static QJsonObject between(const QJsonObject& from, QJsonObject to, double progress)
{
    // With y going from 0 to -12, a progress of 0.5 gives -6. A value that is no number, or that
    // the earlier part does not give, has its final value from the first frame between.
    for (const QString& key : to.keys()) {
        if (from[key].isDouble() && to[key].isDouble())
            to[key] = from[key].toDouble() + progress * (to[key].toDouble() - from[key].toDouble());
    }
    return to;
}

// All frames, with those between.
static QJsonArray framesOf(const QJsonObject& symbol)
{
    // A symbol of one frame may give its parts without a list of frames.
    if (!symbol.contains("frames"))
        return {symbol};
    QJsonArray frames;
    for (const QJsonValue& frame : symbol["frames"].toArray()) {
        const QJsonArray to = frame["parts"].toArray();
        // The first frame has nothing before it and starts from its own parts, so "after" there
        // only repeats it.
        const QJsonArray from = frames.isEmpty() ? to : frames.last()["parts"].toArray();
        // "after": 3 gives frames at 1/3 and 2/3 of the way and then the frame itself, three in
        // all. The default of 1 adds none between.
        const int steps = frame["after"].toInt(1);
        for (int step = 1; step < steps; ++step) {
            QJsonArray parts;
            // Parts are paired by their place in the list, not by name, so reordering them between
            // two frames mixes up their movements. A new part without a partner stands at its goal
            // at once, and a surplus old one is gone from the first frame between.
            for (qsizetype i = 0; i < to.size(); ++i)
                parts.append(between(from.at(i).toObject(), to[i].toObject(), double(step) / steps));
            frames.append(QJsonObject{{"parts", parts}});
        }
        // The given frame is added whole, so its label marks the arrival; the frames between have
        // no label.
        frames.append(frame);
    }
    return frames;
}

Result<int> FolderBuilder::addSymbol(const QJsonObject& symbol)
{
    QList<movie::FrameContent> contentOfFrames;
    for (const QJsonValue& frame : framesOf(symbol)) {
        movie::FrameContent content{frame["label"].toString(), {}};
        for (const QJsonValue& description : frame["parts"].toArray()) {
            const auto instance = part(description.toObject());
            if (!instance)
                return tl::unexpected(instance.error());
            content.parts.append(*instance);
        }
        contentOfFrames.append(content);
    }
    return m_builder.addSprite(contentOfFrames);
}

Result<movie::Instance> FolderBuilder::part(const QJsonObject& description)
{
    movie::Instance instance;
    const QString symbol = description["symbol"].toString();
    // A part with "text" becomes a text field even if it names a symbol too.
    if (description.contains("text"))
        instance.character = textField(description);
    else if (m_known.contains(symbol))
        instance.character = m_known[symbol];
    else
        return failure(Error::Kind::NotFound,
                       QStringLiteral("There is no symbol \"%1\" before its use.").arg(symbol));
    const double scale = description["scale"].toDouble(1);
    instance.name = description["name"].toString();
    instance.matrix.translate(description["x"].toDouble(), description["y"].toDouble());
    instance.matrix.rotate(description["rotation"].toDouble());
    // "scale" is the fallback for each direction: with scale 2 and scaleX 3 the part is 3 times as
    // wide and 2 times as high.
    instance.matrix.scale(description["scaleX"].toDouble(scale), description["scaleY"].toDouble(scale));
    // Index 3 is alpha, after red, green and blue, which keep their defaults.
    instance.color.multiply[3] = description["alpha"].toDouble(1);
    instance.visible = description["visible"].toBool(true);
    instance.clipDepth = description["masks"].toInt();
    return instance;
}

int FolderBuilder::textField(const QJsonObject& description)
{
    movie::Font font;
    font.name = description["font"].toString("Arial");
    font.bold = description["bold"].toBool();
    font.italic = description["italic"].toBool();
    // The styles turn into 1 or 0, so bold Arial has the key "Arial 1 0".
    const QString fontName = QStringLiteral("%1 %2 %3").arg(font.name).arg(font.bold).arg(font.italic);
    if (!m_fonts.contains(fontName))
        m_fonts.insert(fontName, m_builder.add(font));

    // Left is missing because it is the fallback, for an unknown word as well as for none.
    static const QHash<QString, Qt::AlignmentFlag> alignments{
        {"center", Qt::AlignHCenter}, {"right", Qt::AlignRight}, {"justify", Qt::AlignJustify}};
    movie::TextField field;
    field.font = m_fonts[fontName];
    // The box starts at the origin, because x and y are applied by the matrix of the part.
    field.bounds = QRectF(0, 0, description["width"].toDouble(100), description["height"].toDouble(30));
    field.size = description["size"].toDouble(20);
    field.color = QColor(description["color"].toString("#000000")).rgba();
    field.alignment = alignments.value(description["align"].toString(), Qt::AlignLeft);
    field.wordWrap = description["wrap"].toBool();
    field.multiline = field.wordWrap;
    field.html = description["html"].toBool();
    field.readOnly = true;
    field.text = description["text"].toString();
    return m_builder.add(field);
}

} // namespace

// A folder that does not exist would list no files and have no manifest, and so give an empty
// movie without an error; hence the check first.
Result<movie::Movie> movieOfFolder(const QString& folder)
{
    if (!QFileInfo(folder).isDir())
        return failure(Error::Kind::NotFound, folder + " is no folder.");
    return FolderBuilder(folder).build();
}

/*
 * Turns a setting into a stack of image layers. setFace() first drops the fetches of the face
 * before, then either shows the computer's layer alone or has a picture key made for each part and
 * asked of the store. Each picture goes into its own layer whenever it arrives, at once or later,
 * so a face may fill in piece by piece. A part without a key or a picture stays hidden.
 */
#include "shell/faceMaker/DatabaseFaceHolder.h"

#include "app/util/RandomNumberGenerator.h"

namespace shell {

using app::RandomNumberGenerator;

constexpr double naturalSize = 300;

// What the fields of a setting say about one part. No field is -1.
struct Part
{
    const char* name;
    int style;
    int colour;
    bool hasStyleZero = false; // elsewhere 0 means that the face has no such part
};

// From the back to the front.
static constexpr Part parts[] = {{"bg", 15, -1, true}, {"hatback", 13, 14},    {"hairback", 1, 2},
                                 {"face", -1, 8},      {"cloth", 9, 10, true}, {"mouth", 7, 8},
                                 {"nose", 6, 8},       {"eyes", 3, 4},         {"eyebrows", 5, 4},
                                 {"glasses", 11, 12},  {"hair", 1, 2},         {"hat", 13, 14}};

DatabaseFaceHolder::DatabaseFaceHolder(FacesDbSql& faces)
    : m_faces(faces)
{
    setSize(naturalSize, naturalSize);
    const auto addLayer = [this] {
        auto& layer = make<controls::Image>();
        layer.place({.percentWidth = 100, .percentHeight = 100});
        layer.hide();
        return &layer;
    };
    // The layers are stacked in the order in which they are made, so this loop must follow the
    // table; the map, sorted by name, serves only to find them again.
    for (const Part& part : parts)
        m_layers[part.name] = addLayer();
    m_computer = addLayer();
}

void DatabaseFaceHolder::setFace(const QString& setting)
{
    const QString first = setting.section('|', 0, 0);
    // Dropped before anything else changes: a picture still on its way for the old face would
    // otherwise appear in the new one, or over the computer's.
    m_transfers.clear();
    if (first.toLower() == u"c") {
        m_faceSetting = setting;
        return showComputerFace(setting.section('|', 1, 1));
    }
    // Shorter than three characters cannot hold a letter, a bar and a field: "M|" gives a random
    // face, while "M|4" is kept and shows only the parts whose fields it has.
    m_faceSetting = first.isEmpty() || setting.size() < 3 ? generateRandomFace() : setting;
    m_computer->hide();
    loadFace();
}

void DatabaseFaceHolder::showComputerFace(const QString& number)
{
    for (const auto& [part, layer] : m_layers)
        layer->hide();
    if (number == u"1" || number == u"2" || number == u"3")
        m_computer->setPictureName("computerFace" + number);
    m_computer->show();
}

// None for a field that is missing or no number.
static std::optional<int> numberIn(const QStringList& fields, int index)
{
    bool isNumber = false;
    const int number = fields.value(index).toInt(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

// Joins letter, part, style and colour, leaving out what the part does not have. With
// "M|4|2|5|1|3|6|7|2|8|3|1|2|9|4|11" the eyes take fields 3 and 4 and give "M-eyes-5-1", the face
// gives "M-face-2", and the background, which has no letter, "bg-11". An empty key means that
// nothing is to be drawn.
static QString keyOf(const Part& part, const QStringList& fields)
{
    constexpr int lastColour = 16, usualColour = 3;
    QStringList key{part.name};
    if (part.name != QLatin1String("bg"))
        key.prepend(fields.first().toUpper());
    if (part.style >= 0) {
        const auto style = numberIn(fields, part.style);
        if (!style || (*style == 0 && !part.hasStyleZero))
            return {};
        key.append(QString::number(*style));
    }
    if (part.colour >= 0) {
        const auto colour = numberIn(fields, part.colour);
        if (!colour)
            return {};
        // Colours above 16 fall back to 3, so 20 becomes 3 and 16 stays 16.
        key.append(QString::number(*colour > lastColour ? usualColour : *colour));
    }
    return key.join('-');
}

void DatabaseFaceHolder::loadFace()
{
    const QStringList fields = m_faceSetting.split('|');
    for (const Part& part : parts)
        load(part.name, keyOf(part, fields));
}

void DatabaseFaceHolder::load(const QString& part, const QString& key)
{
    controls::Image* layer = m_layers.at(part);
    // Hidden before the request and not after it: a picture kept on the device arrives within the
    // call, and would be hidden again.
    layer->hide();
    if (key.isEmpty())
        return;
    m_transfers[part] = m_faces.getFaceImageComponent(key, [layer](const QImage& picture) {
        layer->setImage(picture);
        layer->setVisible(!picture.isNull());
    });
}

QString DatabaseFaceHolder::generateRandomFace(const QString& gender)
{
    // The entry at index i is the upper limit of field i + 1, which makes 16 fields with the
    // letter. Values start at 1, so no part is left out for a zero style.
    static constexpr int highest[] = {20, 14, 12, 3, 7, 14, 10, 6, 12, 7, 10, 2, 20, 7, 22};
    QString letter = gender.toUpper();
    if (letter != u"M" && letter != u"F")
        letter = RandomNumberGenerator::integer(0, 1) != 0 ? "M" : "F";
    QStringList fields{letter};
    for (const int high : highest)
        fields.append(QString::number(RandomNumberGenerator::integer(1, high)));
    return fields.join('|');
}

} // namespace shell

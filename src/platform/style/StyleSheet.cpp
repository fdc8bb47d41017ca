/*
 * Builds the style sheet from JSON and answers questions about it. SheetReader first merges the
 * three sections of all sheets and only then resolves "like" and "$" names, so a later sheet can
 * change a value that an earlier one uses. Problems met while resolving are kept in m_problem and
 * fail the whole reading at the end. Afterwards the declarations stay as they are, while
 * m_pictures also serves as a cache that picture() fills from files.
 */
#include "platform/style/StyleSheet.h"

#include <QDir>
#include <QFile>
#include <QJsonArray>
#include <QJsonDocument>
#include <QJsonObject>

namespace style {

// A value that cannot be read as a number counts as unset; text such as "12" can be read.
double Declaration::number(const QString& property, double unset) const
{
    bool isNumber = false;
    const double number = value(property).toDouble(&isNumber);
    return isNumber ? number : unset;
}

bool Declaration::flag(const QString& property, bool unset) const
{
    return has(property) ? value(property).toBool() : unset;
}

QString Declaration::text(const QString& property, const QString& unset) const
{
    return has(property) ? value(property).toString() : unset;
}

// A value that is no colour falls back to unset too, whereas text() and flag() only ask whether
// the property is there.
QColor Declaration::colour(const QString& property, const QColor& unset) const
{
    const QColor colour = colourOf(value(property));
    return colour.isValid() ? colour : unset;
}

QColor colourOf(const QVariant& value)
{
    switch (value.typeId()) {
    case QMetaType::QColor:
        return value.value<QColor>();
    case QMetaType::QString: {
        const QString text = value.toString().trimmed();
        return QColor(text.startsWith("0x", Qt::CaseInsensitive) ? "#" + text.mid(2) : text);
    }
    case QMetaType::Int:
    case QMetaType::UInt:
    case QMetaType::LongLong:
    case QMetaType::Double: {
        const double number = value.toDouble();
        // A number carries no alpha: 255 is opaque blue, and one above 0xFFFFFF gives an invalid
        // colour.
        return number >= 0 && number <= 0xFFFFFF ? QColor(QRgb(number)) : QColor();
    }
    default:
        return {};
    }
}

// A sheet is an object with up to three members:
//   "values"  names for colours and sizes, written "$name" wherever a value is wanted;
//   "boxes"   pictures that are plain boxes;
//   "styles"  selectors with their properties. "like" names the selectors whose properties are taken over
//   first.
class SheetReader
{
public:
    Result<StyleSheet> read(const QList<QByteArray>& sheets)
    {
        for (const QByteArray& text : sheets) {
            QJsonParseError error;
            const auto sheet = QJsonDocument::fromJson(text, &error).object();
            if (error.error != QJsonParseError::NoError)
                return failure(Error::Kind::Damaged, QString("A style sheet is damaged at byte %1: %2")
                                                         .arg(error.offset)
                                                         .arg(error.errorString()));
            merge(m_values, sheet["values"]);
            merge(m_boxes, sheet["boxes"]);
            merge(m_styles, sheet["styles"]);
        }
        for (auto box = m_boxes.begin(); box != m_boxes.end(); ++box)
            m_sheet.m_pictures.insert(box.key(), Picture(readBox(box.key())));
        for (auto style = m_styles.begin(); style != m_styles.end(); ++style)
            m_sheet.m_declarations[style.key()].m_values = properties(m_styles, style.key());
        if (!m_problem.isEmpty())
            return failure(Error::Kind::Damaged, m_problem);
        return m_sheet;
    }

private:
    // Replaces whole members: a selector that comes again in a later sheet loses its earlier
    // properties instead of adding to them. A section that is missing or no object adds nothing.
    static void merge(QJsonObject& all, const QJsonValue& more)
    {
        const auto object = more.toObject();
        for (auto member = object.begin(); member != object.end(); ++member)
            all.insert(member.key(), member.value());
    }

    // Gathers models first and own properties last, so that the own ones win, and a later model
    // wins over an earlier one. A model with radius 4 and an own radius of 8 give 8.
    QHash<QString, QVariant> properties(const QJsonObject& family, const QString& name, int depth = 0)
    {
        // The depth ends a circle of "like", which would otherwise go on without end. An unknown
        // model is refused here too.
        if (!family.contains(name) || depth > 20) {
            m_problem = QString("Nothing can be like \"%1\"").arg(name);
            return {};
        }
        const auto object = family.value(name).toObject();
        QHash<QString, QVariant> result;
        const auto models = object["like"];
        for (const auto& model : models.isString() ? QJsonArray{models} : models.toArray())
            result.insert(properties(family, model.toString(), depth + 1));
        for (auto property = object.begin(); property != object.end(); ++property)
            if (property.key() != "like")
                result.insert(property.key(), typed(property.value()));
        return result;
    }

    // Looks up "$" names, and goes through lists entry by entry. Text with "#" becomes a QColor
    // here, while a colour's name stays text until colourOf() reads it.
    QVariant typed(const QJsonValue& value)
    {
        if (value.isArray()) {
            QVariantList list;
            for (const auto& entry : value.toArray())
                list << typed(entry);
            return list;
        }
        const QString text = value.toString();
        if (text.startsWith('$')) {
            const auto meaning = m_values.value(text.mid(1));
            // A name may not stand directly for another name. The text then goes on as it is, but
            // m_problem makes read() fail.
            if (meaning.isUndefined() || meaning.toString().startsWith('$'))
                m_problem = QString("\"%1\" has no value").arg(text);
            else
                return typed(meaning);
        }
        if (text.startsWith('#'))
            return QColor(text);
        return value.toVariant();
    }

    // Boxes take "like" and "$" names just as styles do. A border without a weight gets 2, and a
    // lip without a height gets 4.
    Box readBox(const QString& name)
    {
        Declaration box;
        box.m_values = properties(m_boxes, name);
        return {.fill = box.colour("fill"),
                .border = box.colour("border"),
                .borderWeight = box.number("borderWeight", box.has("border") ? 2 : 0),
                .dashed = box.flag("dashed"),
                .radius = box.number("radius"),
                .lip = box.colour("lip"),
                .lipHeight = box.number("lipHeight", box.has("lip") ? 4 : 0),
                .sink = box.number("sink"),
                .size = QSizeF(box.number("width"), box.number("height"))};
    }

    QJsonObject m_values;
    QJsonObject m_boxes;
    QJsonObject m_styles;
    StyleSheet m_sheet;
    QString m_problem;
};

Result<StyleSheet> StyleSheet::parse(const QList<QByteArray>& sheets)
{
    return SheetReader().read(sheets);
}

const StyleSheet& StyleSheet::application()
{
    // Built once, at the first call. The files are merged in the order of their names, which
    // decides whose entry holds when two share a name. A sheet that cannot be parsed ends the
    // program.
    static const StyleSheet sheet = [] {
        QList<QByteArray> texts;
        for (const QFileInfo& info : QDir(":/style/sheets").entryInfoList(QDir::Files, QDir::Name)) {
            QFile file(info.filePath());
            if (file.open(QFile::ReadOnly))
                texts << file.readAll();
        }
        const auto built = parse(texts);
        if (!built)
            qFatal("%s", qPrintable(built.error().message));
        return *built;
    }();
    return sheet;
}

// The result points into the sheet, which must outlive its use.
const Declaration* StyleSheet::find(const QString& selector) const
{
    const auto found = m_declarations.constFind(selector);
    return found == m_declarations.cend() ? nullptr : &*found;
}

Picture StyleSheet::picture(const QString& name) const
{
    if (name.isEmpty())
        return {};
    // Boxes are in m_pictures from the start, so a box hides a file of the same name. The empty
    // picture of a missing file is kept as well, and the file is not tried again.
    auto found = m_pictures.find(name);
    if (found == m_pictures.end())
        found = m_pictures.insert(name, Picture::fromFile(":/style/pictures/" + name + ".svg"));
    return *found;
}

QString StyleSheet::sound(const QString& selector, const QString& property) const
{
    const Declaration* declaration = find(selector);
    const QString name = declaration ? declaration->text(property) : QString();
    const QString file = ":/style/sounds/" + name + ".wav";
    return !name.isEmpty() && QFile::exists(file) ? file : QString();
}

} // namespace style

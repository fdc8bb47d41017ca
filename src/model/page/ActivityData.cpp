/*
 * Turns the bytes of a question file into an ActivityData. fromXml decodes them with documentOf,
 * checks the nesting depth in a first pass, and in a second pass reads each element below
 * ActivityData into a tree of nodes, which tidy and valueOf turn into one string. take then files
 * that string by element name as a number, a text or a list entry, and the entries of lists may
 * also become variables in the symbol table. Entities travel through all this between two marks,
 * which valueOf turns back only when the string is complete. toText prints the finished data.
 */
#include "model/page/ActivityData.h"

#include "model/language/SymbolTable.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

#include <QStringDecoder>
#include <QXmlStreamReader>

using namespace Qt::StringLiterals;

namespace model {

// Character entities such as &times; are declared nowhere. They pass through reading between these two marks,
// and stand in the result as they were written: whoever shows the text knows them.
static constexpr QChar entityStart(0xE0F0);
// Both marks come from Unicode's private use area, which has no characters of its own that a text
// would need. One code unit each, they can be replaced singly by withEntities.
static constexpr QChar entityEnd(0xE0F1);

namespace {

// The reader asks this for the text of an entity that it doesn't know; without an answer it would
// stop with an error. Entities that XML itself defines, such as &amp;, don't come here and arrive
// as plain characters.
class EntityKeeper : public QXmlStreamEntityResolver
{
    QString resolveUndeclaredEntity(const QString& name) override { return entityStart + name + entityEnd; }
};

// An element, or a text when it has no name.
struct Node
{
    QString name;
    QString attributes; // as they are written, with a blank before each
    QString text;
    QList<Node> children;

    // An XML element has at least one character in its name, so an empty name is free to mean a
    // text.
    bool isText() const { return name.isEmpty(); }
};

} // namespace

// To be applied after escaping, not before: an ampersand put back too early would be escaped to
// &amp; and the entity would be lost.
static QString withEntities(QString text)
{
    return text.replace(entityStart, u'&').replace(entityEnd, u';');
}

// Expects the reader on a start element and leaves it on the matching end element, so the caller
// can go on with the next sibling. It calls itself once for each level, which is why fromXml
// limits the depth beforehand. On a read error the loop ends and the part read so far is returned;
// fromXml finds the error afterwards.
static Node readElement(QXmlStreamReader& reader)
{
    Node node;
    node.name = reader.qualifiedName().toString();
    // The reader keeps namespace declarations apart from the attributes. They are written back
    // here, or prefixed names in the markup would have lost their declaration.
    for (const QXmlStreamNamespaceDeclaration& space : reader.namespaceDeclarations()) {
        const QString prefix = space.prefix().isEmpty() ? QString() : u':' + space.prefix().toString();
        node.attributes +=
            u" xmlns"_s + prefix + u"=\""_s + space.namespaceUri().toString().toHtmlEscaped() + u'"';
    }
    for (const QXmlStreamAttribute& attribute : reader.attributes())
        node.attributes += u' ' + attribute.qualifiedName().toString() + u"=\""_s +
                           attribute.value().toString().toHtmlEscaped() + u'"';
    QString text;
    // Closes the text gathered so far as a node of its own. Called before each child and at the
    // end, it keeps the order: 4,<u>7</u>26 gives the text 4, then the element u, then the text
    // 26. Comments don't close a text, so the pieces on both sides become one.
    const auto endText = [&] {
        if (!text.isEmpty())
            node.children << Node{{}, {}, text, {}};
        text.clear();
    };
    while (!reader.atEnd()) {
        switch (reader.readNext()) {
        case QXmlStreamReader::Characters:
            text += reader.text();
            break;
        case QXmlStreamReader::StartElement:
            endText();
            node.children << readElement(reader);
            break;
        case QXmlStreamReader::EndElement:
            endText();
            return node;
        default:
            break;
        }
    }
    return node;
}

// The ampersand has to come first; otherwise the one in a fresh &lt; would be escaped again, to
// &amp;lt;.
static QString escaped(QString text)
{
    return text.replace(u'&', u"&amp;"_s).replace(u'<', u"&lt;"_s).replace(u'>', u"&gt;"_s);
}

static QString markup(const Node& node)
{
    if (node.isText())
        return escaped(node.text);
    QString content;
    for (const Node& child : node.children)
        content += markup(child);
    const QString start = u'<' + node.name + node.attributes;
    return content.isEmpty() ? start + u"/>"_s : start + u'>' + content + u"</"_s + node.name + u'>';
}

// Sets nested elements on lines of their own and drops the white space around texts. An element that holds
// both stays as it was written: a blank within 4,<u>7</u>26 would be seen.
static void tidy(Node& element, int depth)
{
    const auto newLine = [](int indent) { return Node{{}, {}, u'\n' + QString(2 * indent, u' '), {}}; };
    QList<Node> lines;
    // Works on copies of the children. Until the list is replaced at the end, the element is
    // unchanged, so the return for mixed content can simply drop the lines collected so far.
    for (Node child : element.children) {
        if (!child.isText()) {
            tidy(child, depth + 1);
            lines << newLine(depth + 1) << child;
        } else if (const QString text = numbers::trimmed(child.text); !text.isEmpty()) {
            // The change touches the list that is being looped over, which is fine only because
            // the function returns right after it.
            if (element.children.size() == 1)
                element.children[0].text = text;
            return;
        }
    }
    // The last line break is indented for the end tag: <a><b>1</b><c/></a> gets b and c on lines
    // of their own, two blanks in, and </a> at the margin. Without nested elements the list
    // becomes empty, which also removes texts of mere white space.
    element.children = lines.isEmpty() ? lines : lines << newLine(depth);
}

// A plain element gives its text; one that holds elements gives its whole markup.
static QString valueOf(Node element)
{
    tidy(element, 0);
    const auto& children = element.children;
    if (children.isEmpty())
        return u""_s;
    // After tidy a single child can only be a text, as a nested element has line breaks before and
    // after it and so makes at least three children. The text is given unescaped, while markup
    // escapes the texts within it.
    return withEntities(children.size() == 1 ? children[0].text : markup(element));
}

// Compares beginnings, so actData also takes an element called actData2. The first fitting row
// wins: a name that begins with another name of the same table must stand before it.
template <typename Rows>
static auto rowFor(const Rows& rows, const QString& element)
{
    return std::ranges::find_if(
        rows, [&](const auto& row) { return element.startsWith(QLatin1String(row.first)); });
}

QStringList* ActivityData::listFor(const QString& element)
{
    static const std::pair<const char*, QStringList ActivityData::*> lists[] = {
        {"actQuestionText", &ActivityData::questions},   {"actAnswerEnglish", &ActivityData::answersEnglish},
        {"actAnswerLocal", &ActivityData::answersLocal}, {"actData", &ActivityData::data},
        {"actVisualText", &ActivityData::text},          {"actVisualSpeech", &ActivityData::speech}};
    const auto* row = rowFor(lists, element);
    return row == std::end(lists) ? nullptr : &(this->*row->second);
}

// Looks through the numbers, then the single texts, then the lists. An element that comes twice
// overwrites a number or a text but adds another entry to a list. Unknown names are only logged,
// so they don't make a file fail.
void ActivityData::take(const QString& element, const QString& value)
{
    static const std::pair<const char*, int ActivityData::*> wholeNumbers[] = {
        {"actActivityID", &ActivityData::activityID},
        {"actQuestionType", &ActivityData::subtype},
        {"actQuestionSelect", &ActivityData::select},
        {"actDifficultyLevel", &ActivityData::level},
        {"actVisualSteps", &ActivityData::supportSteps}};
    static const std::pair<const char*, QString ActivityData::*> texts[] = {
        {"actGUID", &ActivityData::guid},
        {"actQuestionHash", &ActivityData::questionHash},
        {"actAnswerHashEnglish", &ActivityData::answerHashEnglish},
        {"actAnswerHashLocal", &ActivityData::answerHashLocal},
        {"actQuestionSoundFile", &ActivityData::questionSoundFile},
        {"actAnswerSoundFile", &ActivityData::answerSoundFile},
        {"actVisualSoundFile", &ActivityData::visualSoundFile}};

    if (const auto* row = rowFor(wholeNumbers, element); row != std::end(wholeNumbers))
        this->*row->second = numbers::toInt32(numbers::leadingInteger(value, 10));
    else if (const auto* single = rowFor(texts, element); single != std::end(texts))
        this->*single->second = value;
    else if (QStringList* list = listFor(element))
        *list << value;
    else
        Trace::log("ActivityData.constructor() - ignoring element of type ", Trace::quoted(element));
}

QString ActivityData::toText() const
{
    // Holds references, so the lists are not copied. Entries are numbered from 0, and an empty
    // list still shows its heading.
    const std::pair<const char*, const QStringList&> lists[] = {{"Questions", questions},
                                                                {"Answers (English)", answersEnglish},
                                                                {"Answers (Local)", answersLocal},
                                                                {"Data", data},
                                                                {"Speech", speech},
                                                                {"Text", text}};
    QStringList lines{u"Level:       "_s + QString::number(level),
                      u"Type:        "_s + QString::number(subtype), u"AnswerHash:  "_s + answerHashEnglish};
    for (const auto& [heading, entries] : lists) {
        lines << u""_s << QLatin1String(heading) + u':';
        for (qsizetype i = 0; i < entries.size(); ++i)
            lines << u"  ["_s + QString::number(i) + u"] "_s + entries[i];
    }
    return lines.join(u'\n');
}

// "first number" is first_number.
static QString variableName(const QString& name)
{
    // Square brackets are kept: " 2nd value[1]" becomes _2nd_value[1] and then, without the
    // leading underscore, 2nd_value[1]. A name without letters, digits or brackets ends up empty,
    // and fromXml makes no variable of it.
    static const values::Pattern other("[^a-zA-Z0-9\\[\\]]");
    static const values::Pattern leading("^_+");
    using Replace = values::Pattern::Replace;
    return leading.replace(other.replace(name, u"_"_s, Replace::All), u""_s, Replace::First);
}

// Whatever encoding its first line names, a question file is UTF-8, unless its first bytes are those of
// another. Control characters, which no document may hold, are blanks.
static QString documentOf(const QByteArray& questionFile)
{
    static const values::Pattern control("[\\x00-\\x08\\x0b\\x0c\\x0e-\\x1f]");
    // Finds a byte order mark, or a first < that is stored in two or four bytes; with neither it
    // gives nothing, and UTF-8 applies.
    const auto encoding = QStringConverter::encodingForData(questionFile, u'<');
    QStringDecoder decoder(encoding.value_or(QStringConverter::Utf8));
    // Trimming matters to the reader, as an XML declaration may only stand at the very beginning.
    // Tabs and line breaks are not among the characters replaced.
    return numbers::trimmed(control.replace(decoder(questionFile), u" "_s, values::Pattern::Replace::All));
}

Result<ActivityData> ActivityData::fromXml(const QByteArray& questionFile, SymbolTable* symbols)
{
    const QString document = documentOf(questionFile);
    // Deeper markup than this is no question, and reading it would exhaust the stack.
    constexpr int deepest = 200;
    EntityKeeper entities;
    // This pass uses a loop and no recursion, so deep nesting costs it no stack. The root counts
    // as 1; a depth of 200 passes and 201 is refused. A syntax error merely ends the loop here,
    // and the second pass reports it.
    int depth = 0;
    for (QXmlStreamReader reader(document); !reader.atEnd();) {
        reader.setEntityResolver(&entities);
        reader.readNext();
        depth += reader.isStartElement() - reader.isEndElement();
        if (depth > deepest)
            return failure(Error::Kind::TooLarge, u"The question file is nested too deeply."_s);
    }

    ActivityData data;
    bool found = false;
    QXmlStreamReader reader(document);
    reader.setEntityResolver(&entities);
    // Enters the root element, whatever it is called. Only its direct children are compared with
    // ActivityData, and several of them would fill the same object.
    reader.readNextStartElement();
    while (reader.readNextStartElement()) {
        if (reader.name() != "ActivityData"_L1 || !reader.namespaceUri().isEmpty()) {
            // Moves to the end of the foreign element; otherwise the next call would descend into
            // its children.
            reader.skipCurrentElement();
            continue;
        }
        found = true;
        while (reader.readNextStartElement()) {
            const bool isPlain = reader.namespaceUri().isEmpty();
            // Name and attributes have to be fetched before readElement, which moves the reader on
            // to the end of the element.
            const QString name = reader.name().toString();
            const QString given = reader.attributes().value("name"_L1).toString();
            // Read even when the element has a namespace and is then ignored, so that the reader
            // stands at its end in either case.
            const QString value = valueOf(readElement(reader));
            if (!isPlain)
                continue;
            data.take(name, value);
            // Only entries of lists become variables. Without a symbol table or a name attribute
            // the variable name is empty and nothing is put.
            const QString variable = symbols && data.listFor(name) ? variableName(given) : QString();
            if (!variable.isEmpty())
                symbols->put(variable, value);
        }
    }
    // A read error ends the loops above as quietly as the end of the file does, so it must be
    // asked for. It comes before the check for a question, so that a broken file is reported with
    // the reader's own message.
    if (reader.hasError())
        return failure(Error::Kind::Damaged, u"The question file is damaged: "_s + reader.errorString());
    if (!found)
        return failure(Error::Kind::Damaged, u"The question file holds no question."_s);
    // Kept for restoreAnswersLocal. Data that was not read from a file has no such copy, and
    // restoring then leaves its answers as they are.
    data.m_answersAsRead = data.answersLocal;
    return data;
}

} // namespace model

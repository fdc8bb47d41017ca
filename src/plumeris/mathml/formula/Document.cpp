/*
 * Reads the XML of a formula into a tree of nodes. readDocument sets up the reader, and
 * readContent calls itself for each element, gathering text until the next tag and adding it as a
 * nameless node. Refusals come back through the recursion as results, while errors of the XML
 * itself stay in the reader until readDocument asks for them.
 */
#include "plumeris/mathml/formula/Document.h"

#include <QXmlStreamReader>

#include <algorithm>

namespace formula {

namespace {

constexpr int DeepestNesting = 200;
constexpr qsizetype LongestDocument = 200'000;

// Gives undeclared references back as they were written.
class KeepReferences : public QXmlStreamEntityResolver
{
    // The reader parses this replacement again and turns "&amp;" into "&", so "&alpha;" ends up in
    // the text as "&alpha;".
    QString resolveUndeclaredEntity(const QString& name) override { return "&amp;" + name + ";"; }
};

// Blanks, tabs and line ends at both ends only lay out the source; a no-break space was meant.
void addText(Node& parent, QString& text)
{
    const auto isLayout = [](QChar character) { return QStringView(u" \t\r\n").contains(character); };
    const auto first = std::find_if_not(text.cbegin(), text.cend(), isLayout);
    // The backward search stops at first, so a text of blanks alone gives first == last and adds
    // no node; " a b " gives "a b".
    const auto last = std::find_if_not(text.crbegin(), std::reverse_iterator(first), isLayout).base();
    if (first != last)
        parent.children.append(Node{{}, QString(first, last - first), {}, {}});
    text.clear();
}

QString localName(QStringView name)
{
    // Without a colon lastIndexOf gives -1, so the whole name is kept; "m:mi" becomes "mi".
    return name.sliced(name.lastIndexOf(u':') + 1).toString();
}

// Reads what stands between an element's tags.
Result<void> readContent(QXmlStreamReader& reader, Node& parent, int depth)
{
    // The root's content has depth 1, so 200 nested elements pass and the 201st is refused. The
    // limit also bounds the recursion on the stack.
    if (depth > DeepestNesting)
        return failure(Error::Kind::TooLarge, QStringLiteral("The formula is nested too deeply."));
    QString text;
    while (!reader.atEnd()) {
        switch (reader.readNext()) {
        case QXmlStreamReader::Characters:
            // Text can arrive in pieces. A comment between them does not end it: "a<!-- -->b"
            // becomes one text, "ab".
            text += reader.text();
            break;
        case QXmlStreamReader::StartElement: {
            addText(parent, text);
            Node element{localName(reader.qualifiedName()), {}, {}, {}};
            for (const QXmlStreamAttribute& attribute : reader.attributes())
                element.attributes.append(
                    {attribute.qualifiedName().toString(), attribute.value().toString()});
            if (auto read = readContent(reader, element, depth + 1); !read)
                return read;
            parent.children.append(std::move(element));
            break;
        }
        case QXmlStreamReader::EndElement:
            addText(parent, text);
            return {};
        case QXmlStreamReader::DTD:
            if (!reader.entityDeclarations().isEmpty())
                return failure(Error::Kind::Refused, QStringLiteral("A formula may not declare entities."));
            break;
        default:
            break;
        }
    }
    // Reached at the end of the document, but also when the reader stops at an error, which is not
    // reported from here.
    return {};
}

} // namespace

const QString* Node::attribute(QLatin1StringView attributeName) const
{
    for (const auto& [key, value] : attributes)
        if (key == attributeName)
            return &value;
    return nullptr;
}

QString Node::fullText() const
{
    QString all = text;
    for (const Node& child : children)
        all += child.fullText();
    return all;
}

Result<Node> readDocument(const QString& xml)
{
    if (xml.size() > LongestDocument)
        return failure(Error::Kind::TooLarge, QStringLiteral("The formula is too long."));
    KeepReferences resolver;
    QXmlStreamReader reader(xml);
    // Without namespace processing, a prefix that was not declared is no error; localName strips
    // it from element names.
    reader.setNamespaceProcessing(false);
    reader.setEntityResolver(&resolver);
    Node document;
    if (auto read = readContent(reader, document, 0); !read)
        return tl::unexpected(read.error());
    if (reader.hasError())
        return failure(Error::Kind::Damaged, QStringLiteral("The formula is no well-formed XML (line %1): %2")
                                                 .arg(reader.lineNumber())
                                                 .arg(reader.errorString()));
    // Well-formed XML has a root element, so there is a first child; this holds only after the
    // check for errors.
    return document.children.first();
}

} // namespace formula

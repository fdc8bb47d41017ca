/*
 * Builds the tables of a page layout from their parameters. renderTables() sorts the parameters of
 * each table: cell lists pass through TableCellReader, sizes and borders go into a TableContent,
 * and what remains is set as properties once the table exists. Cells may name answer boxes and
 * pictures, which are taken over as display objects, so those have to be built first.
 */
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"
#include "render/components/CustomTable.h"
#include "render/renderers/PageBuilder.h"

namespace render {

using model::Value;

// Turns the entries of cell lists into cells: texts, and the answer boxes and pictures that they name.
class TableCellReader
{
public:
    explicit TableCellReader(const PageFrame& frame)
        : m_frame(frame)
    {
    }

    TableCells read(const QString& list) const
    {
        TableCells cells;
        for (const TableCellEntry& entry : cutTableCells(list))
            cells += read(entry);
        // The limit applies to the whole list, after entries have been expanded; cells beyond it
        // are dropped.
        return cells.first(std::min<qsizetype>(cells.size(), mostTableCells));
    }

private:
    // One entry can give several cells. A value that is a list gives one cell for each element, an
    // entry without a split pattern gives exactly one, and otherwise the text is cut: "a;b" with
    // the pattern ";" gives the cells "a" and "b".
    TableCells read(const TableCellEntry& entry) const
    {
        model::Resolver& resolver = m_frame.parser.resolver;
        const Value value = resolver.resolveToValue(entry.value);
        if (const auto list = value.list()) {
            TableCells cells;
            for (const Value& element : *list) {
                // Text elements are resolved once more, so a list may hold expressions as well as
                // finished values.
                const Value resolved = element.isText() ? resolver.resolveToValue(element.text()) : element;
                cells.append(cellFor(resolved, resolved.toText(), entry));
            }
            return cells;
        }
        if (entry.splitPattern.isNull())
            return {cellFor(value, entry.value, entry)};
        TableCells cells;
        // Pieces become plain text, even when one of them happens to be the name of an item.
        for (const QString& piece : values::Pattern(entry.splitPattern).split(value.toText()))
            cells.append(textCell(piece, entry));
        return cells;
    }

    TableCell cellFor(const Value& value, const QString& name, const TableCellEntry& entry) const
    {
        // The name counts only when the value is not an item already. Items other than answer
        // boxes and static pictures are shown as text.
        const model::DisplayItem* item =
            value.item() ? value.item() : itemNamed(name, m_frame.layout, m_frame.activity);
        if (item && (dynamic_cast<const model::Input*>(item) || item->type == "StaticImage"))
            return shown(*item);
        return textCell(value.isNone() ? QString() : value.toText(), entry);
    }

    static TableCell textCell(const QString& text, const TableCellEntry& entry)
    {
        return TableCellTextDetails{text, entry.foregroundColour, entry.backgroundColour, entry.alignment};
    }

    const PageFrame& m_frame;
};

// Puts a list into its numbered place; left out numbers give empty lists.
static void store(QList<TableCells>& lists, const QString& number, const TableCells& cells)
{
    const double place = numbers::leadingInteger(number, 10);
    if (place > mostTableCells)
        model::Trace::log("FlexQuestionRenderer.renderTables() - a table has no column or row ", number);
    // Written as a negated range so that a NaN is turned away too, before the conversion to an
    // index.
    if (!(place >= 1 && place <= mostTableCells))
        return;
    // The list grows but never shrinks: number 3 in an empty list makes three entries and fills
    // index 2, and a later number 1 fills index 0 and keeps the rest. A repeated number replaces
    // the earlier cells.
    lists.resize(std::max(lists.size(), qsizetype(place)));
    lists[qsizetype(place) - 1] = cells;
}

static bool takeNumberedList(TableContent& content, const QString& name, const QString& value,
                             const TableCellReader& reader)
{
    // Spaces are allowed around the number and before the bracket, so "column [ 2 ]" names the
    // same column as "column[2]".
    static const values::Pattern column("column\\s*\\[\\s*(\\d+)\\s*\\]");
    static const values::Pattern row("row\\s*\\[\\s*(\\d+)\\s*\\]");
    if (const auto match = column.match(name))
        store(content.columns, match->captures[1], reader.read(value));
    else if (const auto rowMatch = row.match(name))
        store(content.rows, rowMatch->captures[1], reader.read(value));
    else
        return false;
    return true;
}

void PageBuilder::renderTables()
{
    const TableCellReader reader(m_frame);
    const auto number = [](const QString& text) {
        return std::clamp(numbers::toInt32(numbers::leadingInteger(text)), 0, 10'000);
    };
    for (model::Table* item : m_layout.tables) {
        TableContent content;
        // Held back because the table is made from the complete content, and properties need the
        // finished table.
        QMap<QString, QString> others;
        for (auto parameter = item->parameters.cbegin(); parameter != item->parameters.cend(); ++parameter) {
            const QString& name = parameter.key();
            const QString value = parameter->toText();
            if (name == "headings")
                content.headings = reader.read(value);
            else if (name == "columnWidths")
                content.columnWidths = parseTableWidths(value);
            else if (name == "headingHeight")
                content.headingHeight = number(value);
            else if (name == "fontSize")
                content.fontSize = std::max(1, number(value));
            else if (name == "tableBorder")
                content.tableBorder = parseTableBorders(value);
            else if (name == "columnBorders")
                content.columnBorders = parseTableBorders(value);
            else if (name == "rowBorders")
                content.rowBorders = parseTableBorders(value);
            else if (!takeNumberedList(content, name, value, reader))
                others.insert(name, value);
        }
        auto& table = make<CustomTable>(QSizeF(resolve(item->width), resolve(item->height)), content);
        table.setPos(resolve(item->x), resolve(item->y));
        for (auto other = others.cbegin(); other != others.cend(); ++other)
            processParameter(table, other.key(), *other);
        addItemToParent(item->parentName, table);
        // Stored directly and not through finish(), which would go through all the parameters
        // again and offer headings and cell lists as properties.
        item->displayObject = std::make_shared<ItemDisplay>(table);
    }
}

} // namespace render

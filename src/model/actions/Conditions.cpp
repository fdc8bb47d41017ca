// The conditions of "if" lines.

#include "model/actions/Blocks.h"
#include "model/language/QuestionState.h"
#include "model/language/Trace.h"
#include "platform/values/Numbers.h"
#include "platform/values/Pattern.h"

using namespace Qt::StringLiterals;

namespace model {

using values::Pattern;

// Decides whether the condition of an "if" holds. A whole condition first has its parentheses
// replaced, innermost first, by numbered placeholders for their results; what is left is split at
// "||" and then at "&&" into single comparisons. Each comparison resolves both sides and compares
// them as numbers or as texts. A condition whose parts are known already enters at the isTrue()
// with four parameters and skips the splitting. Whatever cannot be compared counts as false.
template <typename Type>
static bool compare(const Type& left, const QString& comparison, const Type& right)
{
    if (comparison == "=="_L1)
        return left == right;
    if (comparison == "!="_L1)
        return left != right;
    if (comparison == "<="_L1)
        return left <= right;
    if (comparison == "<"_L1)
        return left < right;
    if (comparison == ">="_L1)
        return left >= right;
    return comparison == ">"_L1 && left > right;
}

bool isTrue(QuestionState& question, const QString& left, const QString& comparison, const QString& right)
{
    static const Pattern numeric("^\\s*\\-{0,1}(\\d+\\.{0,1}|\\.{0,1}\\d+|\\d+\\.\\d+)\\s*$");
    const Value leftValue = question.resolver.resolveToValue(left);
    const Value rightValue = question.resolver.resolveToValue(right);
    // A list or another value that is not text makes the comparison false, for "!=" as much as for
    // "==".
    if (!leftValue.isText() || !rightValue.isText()) {
        Trace::log(
            "CompundIfStatement.evaluateCondition() - WARNING: one of the values is not a string ... left = ",
            left, "  right = ", right);
        return false;
    }
    const QString leftText = leftValue.text();
    const QString rightText = rightValue.text();
    // Both sides must look like numbers: "5.0" == "5" is then true, and "10" < "9" is false. If
    // one of them does not, as in "5a", both are compared as texts.
    if (numeric.matches(leftText) && numeric.matches(rightText))
        return compare(numbers::fromText(leftText), comparison, numbers::fromText(rightText));
    // Texts can be equal or not, but have no order here; "<" between two words is traced and gives
    // false.
    if (comparison == "=="_L1 || comparison == "!="_L1)
        return compare(leftText, comparison, rightText);
    Trace::log("CompoundIfStatement.evaluateCondition() - The operator '", comparison,
               "' is not allowed for non-numeric values ... left = ", left, " (resolves to '", leftText,
               "')  right = ", right, " (resolves to '", rightText, "')");
    return false;
}

// One comparison, or an earlier group's value, written as an at-sign and its number.
static bool isPieceTrue(QuestionState& question, const QString& piece, const QList<bool>& groups)
{
    static const Pattern placeholder("^@(\\d+)$");
    // The longer operators stand before the shorter ones. With "<" ahead of "<=", the piece "a <=
    // 3" would be cut into "a" and "= 3".
    static const Pattern comparison("\\s*^(.+?)\\s*(==|!=|\\<=|\\<|\\>=|\\>)\\s*(.+?)\\s*$");
    if (const auto match = placeholder.match(piece)) {
        const int position = match->captures[1].toInt();
        // The text of a condition may hold such a placeholder itself, so the number is checked
        // against the groups worked out so far.
        if (position < groups.size())
            return groups[position];
        Trace::log("CompoundIfStatement.evaluateCondition() - group value index (", position,
                   ") is too large; array length is ", qint64(groups.size()));
        return false;
    }
    if (const auto match = comparison.match(piece))
        return isTrue(question, match->captures[1], match->captures[2], match->captures[3]);
    if (Trace::isOn("if_statements"))
        Trace::log("CompoundIfStatement.evaluateCondition() - malformed condition ", piece);
    return false;
}

static bool isPlainTrue(QuestionState& question, const QString& condition, const QList<bool>& groups)
{
    static const Pattern either("\\s*\\|\\|\\s*");
    static const Pattern both("\\s*\\&\\&\\s*");
    // Splitting at "||" first makes "&&" bind tighter: "a == 1 || b == 2 && c == 3" holds when a
    // is 1, whatever b and c are. Later pieces are not resolved once the result is settled.
    const QStringList alternatives = either.split(condition);
    return std::any_of(alternatives.begin(), alternatives.end(), [&](const QString& alternative) {
        const QStringList pieces = both.split(alternative);
        return std::all_of(pieces.begin(), pieces.end(), [&](const QString& piece) {
            return isPieceTrue(question, numbers::trimmed(piece), groups);
        });
    });
}

bool isTrue(QuestionState& question, const QString& condition)
{
    // The last group that holds no other; every group is worked out, whatever stands around it.
    static const Pattern group("^\\s*(.*)\\((.*?)\\)(.*)$");
    QString rest = condition;
    QList<bool> groups;
    // Each round takes away one pair of parentheses, so the loop ends. "((a == 1) && (b == 2))"
    // becomes "((a == 1) && @0)", then "(@1 && @0)", then "@2". A group sees the results before
    // it, so its number must be its position in the list.
    while (const auto match = group.match(rest)) {
        groups << isPlainTrue(question, match->captures[2], groups);
        rest = match->captures[1] + u'@' + QString::number(groups.size() - 1) + match->captures[3];
        if (Trace::isOn("if_statement_groupings"))
            Trace::log("CompoundIfStatement.evaluateCondition() - ", rest);
    }
    return isPlainTrue(question, rest, groups);
}

} // namespace model

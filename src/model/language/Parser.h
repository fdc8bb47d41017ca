#pragma once

#include "model/actions/Blocks.h"
#include "model/language/QuestionState.h"
#include "model/page/ActivitySpec.h"

namespace model {

class LineReader;
struct Keyword;

// Reads an activity file with the data of one question, and holds all that comes of it: levels, pages, items
// and actions live as long as the parser. Make a new one for each question that is shown.
class Parser : public QuestionState
{
public:
    using QuestionState::QuestionState;

    // Reads the text of the whole file. Never fails: lines that make no sense are traced and skipped.
    ActivitySpec& parse(int activityID, const QString& file);

    // Makes the page of a level and subtype the one that names, actions and answers refer to. To be called
    // before the page is drawn; none when the file has no such page.
    QuestionSubtype* enterPage(int level, int subtype);

    ActivitySpec activitySpec;

    // Where the lines being read belong.
    ActivityLevel* currentLevel = nullptr;
    QuestionSubtype* currentSubtype = nullptr;
    Activity* currentActivity = nullptr;
    Support* currentSupport = nullptr;

    // Sections and click handlers that take the actions being read.
    struct Open
    {
        ActionList* initialisation = nullptr;
        ActionList* submission = nullptr;
        ShowAnswers* showAnswers = nullptr;
        Button* button = nullptr;
        BaseImage* image = nullptr;
    };
    Open open;

    // Makes something that lives as long as the parser.
    template <typename Type, typename... Arguments>
    Type& make(Arguments&&... arguments)
    {
        auto made = std::make_shared<Type>(std::forward<Arguments>(arguments)...);
        m_kept.push_back(made);
        return *made;
    }

    // For the keywords.
    int lineNumber() const { return m_line; }
    // Puts an action into what is open, or runs it when nothing is.
    void storeAction(const std::shared_ptr<BaseAction>& action);
    // Stores while the file is read; runs at once, with undo, when a block runs later.
    void storeOrRun(const std::shared_ptr<BaseAction>& action);
    void addSubtype(int number);
    // Makes subtype 1 where none is current; false, with a trace, before the first level.
    bool needSubtype();
    void registerItem(DisplayItem& item);
    Parameters parseParameters(const QString& text);
    static void listParameters(const Parameters& parameters);
    void pushScope(const std::shared_ptr<ExecutionScope>& scope);
    std::shared_ptr<ExecutionScope> popScope();
    ExecutionScope* currentScope() const { return m_scopes.back().get(); }
    bool isInsideBlock() const { return m_scopes.size() > 1; }
    void startFunction(Subroutine& function) { m_function = &function; }

private:
    void readLine(LineReader& reader, const QString& line);
    QStringList linesOf(const QString& line);
    void readStatement(const QString& text);
    void handle(const Keyword& keyword, const QStringList& captures);

    std::vector<std::shared_ptr<void>> m_kept;
    std::vector<std::shared_ptr<ExecutionScope>> m_scopes;
    Subroutine* m_function = nullptr;
    int m_line = 0;
};

} // namespace model

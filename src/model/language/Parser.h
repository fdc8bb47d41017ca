#pragma once

#include "model/actions/Blocks.h"
#include "model/actions/Tween.h"
#include "model/language/Resolver.h"
#include "model/page/ActivityData.h"
#include "model/page/ActivitySpec.h"
#include "platform/values/Clock.h"
#include "platform/values/Random.h"

namespace model {

struct Keyword;

// Reads an activity file with the data of one question, and holds all that comes of it: levels, pages, items,
// variables and actions live as long as the parser. Make a new one for each question that is shown.
class Parser
{
public:
    Parser(std::shared_ptr<ActivityData> questionData, values::Clock& systemClock,
           values::Random& randomSource);
    ~Parser();
    Q_DISABLE_COPY_MOVE(Parser)

    // Reads the text of the whole file. Never fails: lines that make no sense are traced and skipped.
    ActivitySpec& parse(int activityID, const QString& file);

    // Makes the page of a level and subtype the one that names, actions and answers refer to. To be called
    // before the page is drawn; none when the file has no such page.
    QuestionSubtype* enterPage(int level, int subtype);

    Mode mode = Mode::Parsing;
    const std::shared_ptr<ActivityData> data;
    values::Clock& clock;
    values::Random& random;
    Stage* stage = nullptr; // set by the renderer
    const int index;
    Resolver resolver;
    SymbolTable symbols;
    ActivitySpec activitySpec;
    TweenState tweens;

    // Where the lines being read belong.
    ActivityLevel* currentLevel = nullptr;
    QuestionSubtype* currentSubtype = nullptr;
    Activity* currentActivity = nullptr;
    Support* currentSupport = nullptr;
    PageLayout* currentLayout = nullptr;
    SupportStep* currentSupportStep = nullptr; // while a support page runs: the step shown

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
    int lineNumber() const { return m_line + 1; }
    // Puts an action into what is open, or runs it when nothing is.
    void storeAction(const std::shared_ptr<BaseAction>& action);
    // Stores while the file is read; runs at once, with undo, when a block runs later.
    void storeOrRun(const std::shared_ptr<BaseAction>& action);
    void addSubtype(int number);
    // Makes subtype 1 where none is current; false, with a trace, before the first level.
    bool needSubtype();
    void registerItem(DisplayItem& item);
    Parameters parseParameters(const QString& text);
    void pushScope(const std::shared_ptr<ExecutionScope>& scope);
    std::shared_ptr<ExecutionScope> popScope();
    ExecutionScope* currentScope() const { return m_scopes.back().get(); }
    bool isInsideBlock() const { return m_scopes.size() > 1; }
    void startFunction(Subroutine& function) { m_function = &function; }
    // Counts the lines run in blocks and the passes of loops, over the whole reading of a file and then over
    // each tap. False once there were too many: a damaged file must not hold up the page.
    bool countStatement();
    // Texts that a loop makes longer and longer take time too.
    void countText(qsizetype length) { m_work += length / 500; }
    void say(const QString& message);

private:
    QString nextLine(const QStringList& lines);
    void readLine(const QString& line);
    void readLogicalLine(QString line);
    void readStatement(const QString& line);
    bool callFunction(const QString& line);
    void handle(const Keyword& keyword, const QStringList& captures);

    std::vector<std::shared_ptr<void>> m_kept;
    std::vector<std::shared_ptr<ExecutionScope>> m_scopes;
    Subroutine* m_function = nullptr;
    bool m_inBlockComment = false;
    int m_line = 0;
    qint64 m_work = 0;
    bool m_gaveUp = false;
    quint64 m_countedRun = 0;
};

} // namespace model

#include "QuestionSession.h"

#include "platform/display/SharedClock.h"
#include "platform/style/Texts.h"
#include "render/ActivityAssets.h"
#include "render/IWidget.h"
#include "render/components/CustomInput.h"
#include "render/renderers/ActivityInputFieldFocusEvent.h"
#include "render/renderers/GivenAnswers.h"
#include "render/renderers/ItemDisplay.h"

#include <QRegularExpression>
#include <QTextStream>

using model::Activity;
using render::ActivityInputFieldFocusEvent;
using render::CustomInput;

QuestionSession::QuestionSession(display::Group& page)
    : m_page(page)
{
    page.listen(ActivityInputFieldFocusEvent::type, this, [this](const display::Event& event) {
        auto* box = render::shownAs<CustomInput>(ActivityInputFieldFocusEvent::input(event));
        if (box && m_state != State::Results)
            box->setGlow({.colour = QColor(0x00, 0x00, 0xFF), .blur = 10, .strength = 2});
        emit changed();
    });
}

// Each page has a parser of its own.
void QuestionSession::makeRenderer()
{
    m_renderer.reset();
    m_parser = std::make_shared<model::Parser>(std::make_shared<model::ActivityData>(m_question),
                                               display::clock(), m_random);
    m_parser->parse(m_activity->id, m_activity->specification);
    m_renderer = std::make_unique<render::FlexQuestionRenderer>(m_parser, m_question.level,
                                                                m_question.subtype, m_assets, true);
}

void QuestionSession::start(const SampleActivity& activity, const model::ActivityData& question)
{
    m_activity = &activity;
    m_question = question;
    m_stored.clear();
    m_renderer.reset();
    m_state = State::Loading;
    emit changed();
    if (activity.assetFile.isEmpty()) {
        m_assets.reset();
        showLivePage();
        return;
    }
    // Without its pictures a page is still worth a look here.
    const auto go = [this](auto&&...) { showLivePage(); };
    const auto fail = [go](auto&, const Error& error) {
        QTextStream(stderr) << error.message << "\n";
        go();
    };
    m_assets = std::make_shared<render::ActivityAssets>(activity.assetFile, go, fail);
}

void QuestionSession::showLivePage()
{
    makeRenderer();
    m_renderer->renderActivityInto(m_page);
    m_state = m_renderer->hasPage() ? State::Live : State::NoPage;
    emit changed();
}

bool QuestionSession::hasAnswerBoxes() const
{
    return m_state != State::NoPage && m_state != State::Loading &&
           !(m_renderer->activity().inputs.empty() && m_renderer->activity().workingInputs.empty());
}

QStringList QuestionSession::missingWidgets() const
{
    QStringList types;
    if (m_state == State::NoPage || m_state == State::Loading)
        return types;
    for (const model::Widget* widget : m_renderer->activity().layout.widgets) {
        if (!widget->displayObject)
            types.append(widget->type);
    }
    return types;
}

bool QuestionSession::takesDecimals() const
{
    const auto* input = hasAnswerBoxes() ? m_renderer->activity().currentInput : nullptr;
    return input && input->parameter("noDecimals") != "true";
}

void QuestionSession::press(const QString& key)
{
    const auto* input = m_state == State::Live ? m_renderer->activity().currentInput : nullptr;
    auto* box = input ? render::shownAs<CustomInput>(*input) : nullptr;
    if (!box)
        return;
    QString text = box->text();
    if (key == "DELETE")
        text.chop(1);
    else if (key == "CLEAR")
        text.clear();
    else if (key == "-")
        text = text.contains('-') ? text.mid(1) : "-" + text;
    else if (key == "dot")
        text += text.contains('.') || !takesDecimals() ? "" : ".";
    else if (text.size() < box->maxChars())
        text += key;
    box->setText(text);
    if (text.size() == box->maxChars() && !m_renderer->activity().checkAnswers())
        m_renderer->setFocusToNextInput();
}

bool QuestionSession::submit()
{
    if (m_state != State::Live)
        return false;
    if (m_renderer->activity().hasUnsubmittableWidgets() || !mark()) {
        m_renderer->setFocusToNextInput();
        return false;
    }
    return true;
}

bool QuestionSession::mark()
{
    Activity& activity = m_renderer->activity();
    const auto score = activity.checkAnswers();
    if (!score)
        return false;
    activity.executeSubmission();
    activity.hideAudioButtons();
    m_renderer->mark(m_parser->data->answersLocal, score);
    m_stored = score->userAnswersAsString();
    m_state = score->correct() ? State::Right : State::Wrong;
    if (activity.currentInput && render::shown(*activity.currentInput))
        render::shown(*activity.currentInput)->clearGlow();
    activity.currentInput = nullptr;
    emit changed();
    return true;
}

void QuestionSession::showResults()
{
    if (m_state != State::Right && m_state != State::Wrong)
        return;
    makeRenderer();
    m_state = State::Results;
    m_renderer->renderAnswersIntoParent(m_stored.split(','), m_page);
    emit changed();
}

bool QuestionSession::answer(bool correctly)
{
    if (m_state != State::Live)
        return false;
    if (m_renderer->activity().widget && !m_renderer->activity().widget->externalAnswer) {
        setWidget(correctly);
    } else {
        fillBoxes(correctly);
        choose(correctly);
    }
    return mark();
}

// Another answer of the same kind.
static QString spoilt(const QString& answer)
{
    // Of a list only the first entry.
    if (const auto end = answer.indexOf(QRegularExpression("[,;]")); end > 0)
        return spoilt(answer.first(end)) + answer.mid(end);
    bool isNumber = false;
    const int number = answer.toInt(&isNumber);
    if (isNumber)
        return QString::number(number == 9 ? 8 : number + 1);
    // A time stays a time.
    return answer.contains(':') ? answer.chopped(1) + (answer.endsWith('0') ? '5' : '0') : QString("0");
}

// As on a results page; not every widget can show an answer.
void QuestionSession::setWidget(bool correctly)
{
    auto* widget = render::shownAs<render::IWidget>(*m_renderer->activity().widget);
    const auto answers = m_renderer->activity().level.splitAnswerHash(m_question.answerHashLocal);
    const QString right = answers.value_or(m_question.answersLocal).value(0);
    if (!widget)
        return;
    widget->setUserAnswer(correctly ? right : spoilt(right));
    widget->initialise();
}

void QuestionSession::fillBoxes(bool correctly)
{
    Activity& activity = m_renderer->activity();
    if (activity.inputs.empty())
        return;
    const QString hash = m_question.answerHashLocal;
    QStringList answers =
        activity.level.splitAnswerHash(hash).value_or(hash.split(QRegularExpression("[,;]")));
    if (!correctly && !answers.isEmpty())
        answers.last() = spoilt(answers.last());
    if (activity.layout.buttons.empty())
        render::showGivenAnswers(activity, answers);
    int i = 0;
    for (const model::Input* input : activity.inputs) {
        auto* box = render::shownAs<CustomInput>(*input);
        const int position = input->intParameter("index", ++i) - 1;
        if (box && box->text().isEmpty())
            box->setText(answers.value(position, "0"));
    }
}

// Pictures that the student counts with are numbered by what they add.
void QuestionSession::tapPictures(int amount)
{
    const auto worth = [](const model::BaseImage* image) {
        return image->actions.empty() ? 0 : image->index.toInt();
    };
    while (amount > 0) {
        model::BaseImage* best = nullptr;
        for (model::BaseImage* image : m_renderer->activity().layout.staticImages) {
            if (worth(image) <= amount && worth(image) > (best ? worth(best) : 0))
                best = image;
        }
        if (!best)
            return;
        best->click();
        amount -= worth(best);
    }
}

void QuestionSession::choose(bool correctly)
{
    Activity& activity = m_renderer->activity();
    if (!activity.dropTargets.empty()) {
        QStringList answers = m_question.answersLocal;
        if (answers.size() == 1)
            answers = answers[0].split(QRegularExpression("\\s*,\\s*"));
        if (!correctly)
            std::ranges::reverse(answers);
        // Each button goes where it would be dropped.
        for (const display::Tween& move : render::showGivenAnswers(activity, answers))
            move.target->setPos(move.values["x"].toDouble(), move.values["y"].toDouble());
        return;
    }
    if (activity.inputs.empty() && activity.layout.answerButtons.empty()) {
        tapPictures(m_question.answersLocal.value(0).toInt() * (correctly ? 1 : 2));
        return;
    }
    for (int i = 0; i < std::max<int>(1, int(m_question.answersLocal.size())); ++i) {
        const QString right = m_question.answersLocal.value(i);
        for (model::Button* button : activity.layout.buttons) {
            const bool isRight = button->parameter("value").compare(right, Qt::CaseInsensitive) == 0;
            if (button->isAction("answer") && button->intParameter("index", 1) == i + 1 &&
                isRight == correctly) {
                button->answer();
                break;
            }
        }
    }
}

/*
 * Renders an activity specification into a group of 800 by 650 on a stage, so that a test can look
 * at the resulting objects, tap them and submit an answer. Showing a page parses the specification
 * afresh and replaces the renderer, while stage, container and data stay. A test may therefore
 * change specification, data or activityId between two pages and see what is carried over. An
 * answer that was submitted is written back into data and so reaches the parser of the next page.
 * The free functions at the end supply files, question data and picture libraries.
 */
#pragma once

#include "Folders.h"
#include "model/language/Trace.h"
#include "platform/display/SharedClock.h"
#include "platform/display/Stage.h"
#include "platform/display/Tween.h"
#include "render/ActivityAssets.h"
#include "render/components/CustomInput.h"
#include "render/components/SkinnableButton.h"
#include "render/renderers/FlexQuestionRenderer.h"
#include "render/renderers/ItemDisplay.h"
#include "support/ManualClock.h"

#include <QCoreApplication>
#include <QFile>
#include <QTest>

// An activity file on a stage, with its trace kept.
struct ShownPage
{
    explicit ShownPage(const QString& file, const model::ActivityData& question = {},
                       std::shared_ptr<render::ActivityAssets> assets = nullptr)
        : specification(file)
        , data(question)
        , library(std::move(assets))
    {
        model::Trace::setSink([this](const QString& line) { trace << line; });
        container.setSize(800, 650);
        stage.add(container);
    }
    ~ShownPage()
    {
        // The renderer goes first, while parser, container and clock still exist; what it left for
        // deferred deletion goes in the next step.
        renderer.reset();
        deleteNow();
        // What still moves goes by this page's clock.
        display::stopAllTweens();
        // The sink holds this page's address, so it is replaced before the trace list goes.
        model::Trace::setSink({});
    }
    // A copied or moved page would leave the trace sink writing to the old object.
    Q_DISABLE_COPY_MOVE(ShownPage)

    // A new renderer and parser, as for every page.
    render::FlexQuestionRenderer& prepare()
    {
        renderer.reset();
        // The parser gets a copy of the data, so changes made there do not come back by
        // themselves; submit() writes the answer back.
        parser = std::make_shared<model::Parser>(std::make_shared<model::ActivityData>(data), clock, random);
        parser->parse(activityId, specification);
        renderer =
            std::make_unique<render::FlexQuestionRenderer>(parser, data.level, data.subtype, library, false);
        return *renderer;
    }
    void showLive()
    {
        prepare().renderActivityInto(container);
        container.validateNow();
    }
    // The stored text, as the player cuts it.
    void showResults(const QString& stored)
    {
        // An empty text gives a list with one empty entry, not an empty list.
        prepare().renderAnswersIntoParent(stored.split(','), container);
        clock.advance(10'000);
        container.validateNow();
    }
    // Checks, marks, and gives what would be stored; null while the answer is incomplete.
    QString submit()
    {
        // The score comes first because the given answer is derived from it. The answer is in data
        // before the marking, ready for the next prepare().
        const auto score = activity().checkAnswers();
        if (!score)
            return {};
        data.givenAnswer = activity().givenAnswer(*score);
        renderer->mark(parser->data->answersLocal, score);
        return score->userAnswersAsString();
    }

    model::Activity& activity() { return renderer->activity(); }
    template <typename T = display::DisplayObject>
    T* item(const QString& name)
    {
        // An unknown name gives null, so callers that go on with the result, as isVisible() does,
        // need a name the page has.
        const auto* found = activity().layout.displayItems.value(name);
        return found ? render::shownAs<T>(*found) : nullptr;
    }
    render::CustomInput& box(int number)
    {
        // Counts from 0 and must lie below the number of inputs; nothing checks it.
        return *render::shownAs<render::CustomInput>(*activity().inputs[size_t(number)]);
    }
    bool isVisible(const QString& name) { return item(name)->isVisible(); }
    void tap(const display::DisplayObject& object)
    {
        // The press goes to the stage at this point, not to the object itself, so something lying
        // above can take it.
        const QPointF middle = object.toGlobal(object.contentBounds().center());
        stage.pointer().press(middle);
        stage.pointer().release(middle);
    }
    // Tests run no event loop between their steps, so deleteLater() would have no effect until
    // these events are delivered by hand.
    static void deleteNow() { QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete); }

    // The order of these members matters: they are destroyed from last to first, so renderer,
    // container and stage go before the scope, and the scope before the clock it refers to.
    values::ManualClock clock;
    display::ClockScope scope{clock};
    values::Random random{1};
    QStringList trace;
    int activityId = 1;
    QString specification;
    model::ActivityData data;
    std::shared_ptr<render::ActivityAssets> library;
    display::Stage stage;
    display::Group container;
    std::shared_ptr<model::Parser> parser;
    std::unique_ptr<render::FlexQuestionRenderer> renderer;
};

inline QByteArray sampleFile(const QString& name)
{
    QFile file(QString(SOURCE_FOLDER) + "/tests/render/activities/" + name);
    // A file that cannot be opened gives the same empty array as an empty file.
    return file.open(QIODevice::ReadOnly) ? file.readAll() : QByteArray();
}

inline model::ActivityData question(const QString& hash, const QStringList& answersLocal,
                                    const QStringList& data = {})
{
    model::ActivityData made;
    // The hash serves as guid too, so another hash makes another question.
    made.guid = hash;
    made.answerHashLocal = made.answerHashEnglish = hash;
    made.answersLocal = answersLocal;
    made.data = data;
    made.questions = {"Question?"};
    return made;
}

// The pictures of a sample activity. The test depends on the target "activities".
inline std::shared_ptr<render::ActivityAssets> sampleAssets(const char* activity)
{
    // Set by the callback while qWaitFor() runs the event loop. After its default five seconds
    // without success the result is null; a loading error ends the program at once.
    bool isLoaded = false;
    auto assets = std::make_shared<render::ActivityAssets>(
        QString(PACKAGES_FOLDER "/%1_1/assets.swf").arg(activity), [&](auto&) { isLoaded = true; },
        [](auto&, const Error& error) { qFatal("%s", qPrintable(error.message)); });
    return QTest::qWaitFor([&] { return isLoaded; }) ? assets : nullptr;
}

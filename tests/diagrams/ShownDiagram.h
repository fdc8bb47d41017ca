/*
 * Writes a short level text with one widget named w and one tick named right, and hands it to
 * ShownPage together with the question and the activity's assets. Tests then reach the widget by
 * that name, read its answer as a string, or look for named parts below it. Each search walks the
 * display tree afresh, so it also finds parts that were added since the last one.
 */
#pragma once

#include "diagrams/DiagramBase.h"
#include "platform/clips/TextPart.h"
#include "render/ShownPage.h"

// A page with one diagram in its corner. The pictures are those of a sample activity.
struct ShownDiagram : ShownPage
{
    // The placeholders are filled before lines is appended, so a %1 within lines stays as it
    // stands.
    ShownDiagram(const QString& parameters, const model::ActivityData& question, const char* activity,
                 const QString& lines = {})
        : ShownPage(
              QStringLiteral("level %1\ntype %2\nw = widget[Diagram](0, 0, 800 x 650) diagram=%3\n"
                             "right = tick(0, 0, 9 x 9) correct=0\n")
                      .arg(QString::number(question.level), QString::number(question.subtype), parameters) +
                  lines,
              question, sampleAssets(activity))
    {
        showLive();
    }

    diagrams::DiagramBase& widget() { return *item<diagrams::DiagramBase>("w"); }
    QString answer() { return widget().getAnswer().value_or("none"); }
    void call(const QString& entry) { widget().properties().call(widget(), "subTypeMethod", entry); }

    // All parts of that name, wherever they stand.
    QList<display::DisplayObject*> all(const QString& name)
    {
        QList<display::DisplayObject*> found;
        // A std::function, because the lambda has to call itself by name. A parent comes before
        // its own children in the result.
        const std::function<void(const display::DisplayObject&)> collect = [&](const auto& object) {
            for (display::DisplayObject* child : object.children()) {
                if (child->name() == name)
                    found << child;
                collect(*child);
            }
        };
        collect(widget());
        return found;
    }
    display::DisplayObject& part(const QString& name)
    {
        const auto found = all(name);
        // qFatal ends the program, so first() is never called on an empty list.
        if (found.isEmpty())
            qFatal("There is no part %s.", qPrintable(name));
        return *found.first();
    }
    // A part that doesn't exist counts as not shown. With several of that name, only the first one
    // found decides.
    bool isShown(const QString& name) { return !all(name).isEmpty() && part(name).isVisible(); }
};

#pragma once

#include <QString>
#include <memory>

namespace diagrams {

class DiagramBase;
class DiagramSubType;

// Makes the widget "Diagram" known to the pages. Called once at the start of a program that shows questions.
void registerAll();

// The kind of diagram of that name in activity files; none for an unknown one.
std::unique_ptr<DiagramSubType> makeSubType(const QString& key, DiagramBase& widget);

} // namespace diagrams

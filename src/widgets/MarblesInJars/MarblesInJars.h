#pragma once

#include "platform/clips/Clip.h"
#include "platform/values/Random.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace widgets {

// Marbles on a table before six jars. When a script asks for it they roll into the jars, one after another; a
// full jar gets its lid.
class MarblesInJars : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    void cleanup();
    // Once for each set-up.
    void MoveTheBalls();

    const display::PropertyTable& properties() const override;

private:
    void addJars();
    void addMarbles();
    void rollNext();
    void dropInto(clips::Clip& jar, clips::Clip& marble, int place);
    void close(clips::Clip& jar);

    double m_totalMarbles = 0;
    double m_marblesPerJar = 0;
    values::Random m_random;
    QPointer<DisplayObject> m_layer;
    QList<clips::Clip*> m_jars;
    QList<clips::Clip*> m_marbles; // all of them, in their order
    int m_moved = 0;
    int m_capacity = 0; // of a jar, for as long as they roll
};

} // namespace widgets

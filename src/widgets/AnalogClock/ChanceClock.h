#pragma once

#include "platform/clips/Clip.h"
#include "render/Flag.h"
#include "render/IWidget.h"
#include "widgets/parts/Parameters.h"

namespace controls {
class Label;
}

namespace widgets {

// How likely something is, on the upper half of a dial. It has five slots, of which a page uses those it
// gives a label; the student turns the pointer to one of them, and the answer is its place among those in
// use.
class ChanceClock : public render::IWidget
{
    Q_OBJECT

public:
    void initialise() override;
    // None until the pointer stands at a slot.
    std::optional<QString> getAnswer() const override;
    void setUserAnswer(const std::optional<QString>& answers) override;
    // Shows another answer than the student's on a small dial.
    void setCorrectAnswer(const QString& answer) override;
    // The pointer stands still until the next set-up.
    void RemoveListener();

    const display::PropertyTable& properties() const override;

private:
    // Slots are numbered from the left, 1 to 5. Their angles begin at -90 and are 45 apart.
    static int slotAt(double angle);
    QList<int> usedSlots() const;
    double angleOf(const QString& answer) const;

    void addFace();
    void addLabels();
    void addNumbers();

    void press();
    void move(QPointF finger);
    void release(QPointF finger);
    void choose(int slot);
    void turnPointer(double angle);
    double snapped(double angle) const;
    void hideInformation();
    void showInformation();

    Texts m_chanceLabels; // of the slots, then what each of them means
    QString m_question;
    Texts m_clockNumbers;
    render::Flag m_areNumbersShown{true};

    std::unique_ptr<clips::Clip> m_face;
    controls::Label* m_information = nullptr;
    QList<controls::Label*> m_correctNumbers;
    int m_usedCount = 0;
    double m_answer = std::numeric_limits<double>::quiet_NaN();
    bool m_isRestored = false;
    double m_angle = 0; // of the finger
    bool m_wasPressed = false;
    bool m_choosesByTap = false; // the first press without a move chooses the first slot
    bool m_isDragging = false;
    bool m_isFollowing = false;
    int m_informationSlot = 0;
    QMetaObject::Connection m_moves, m_releases;
};

} // namespace widgets

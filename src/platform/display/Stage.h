#pragma once

#include "platform/display/DisplayObject.h"
#include "platform/display/Pointer.h"

namespace display {

class Cover;

// The top of a display tree: the screen of 1280 x 752 points. What lies outside is neither drawn nor touched.
// Works without a window, which a StageView gives it.
class Stage : public DisplayObject
{
    Q_OBJECT

public:
    // Tells what lies under the mouse, and its containers, how far the wheel was turned: a QPointF, 120 for
    // each notch, positive upward and to the left.
    static inline const QString WHEEL_TURNED = QStringLiteral("wheelTurned");

    explicit Stage(QSizeF size = {1280, 752});
    ~Stage() override;

    Pointer& pointer() { return m_pointer; }
    QSizeF size() const { return m_size; }

    double width() const override { return m_size.width(); }
    double height() const override { return m_size.height(); }
    QRectF contentBounds() const override { return {{0, 0}, m_size}; }

    // Whether keys and typed text may go there: the object is in sight, enabled, and nothing covers it.
    bool isReachable(const DisplayObject& object) const;
    bool isCovered() const { return topCover() != nullptr; }
    // One of Qt::Key, and what it types.
    void pressKey(int key, const QString& text);

signals:
    // A Cover came into sight or went.
    void coverChanged();
    // The Enter key, told before keyPressed(): then the screen is still as it was when the key was pressed.
    void enterPressed();
    // A key that no text field took. Whoever listens may be covered.
    void keyPressed(int key, const QString& text);

protected:
    bool drawingContains(QPointF point) const override { return contentBounds().contains(point); }

private:
    friend class Cover;
    friend class DisplayObject;

    void addCover(const Cover& cover);
    void removeCover(const Cover& cover);
    void forgetCoversOf(const DisplayObject& removed);
    const Cover* topCover() const;

    QList<const Cover*> m_covers; // of this stage, in sight or not
    QSizeF m_size;
    Pointer m_pointer;
};

} // namespace display

/*
 * Passes Qt's mouse, wheel and key events on to the stage and its pointer, and leaves to the
 * graphics view those meant for text fields and other items that are no display objects.
 */
#pragma once

#include "platform/display/Stage.h"

#include <QGraphicsScene>
#include <QGraphicsView>

namespace display {

// The window onto a stage, scaled to fit, for mouse and touch alike. It borrows the stage.
class StageView : public QGraphicsView
{
    Q_OBJECT

public:
    explicit StageView(Stage& stage, QWidget* parent = nullptr);
    ~StageView() override;

    Stage& stage() const { return m_stage; }

protected:
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void inputMethodEvent(QInputMethodEvent* event) override;
    void wheelEvent(QWheelEvent* event) override;

private:
    bool isForeignAt(QPointF position) const;
    bool isFocusReachable() const;

    Stage& m_stage;
    QGraphicsScene m_scene;
    // Set by a press and cleared by the release. While a button is held, moves reach the graphics
    // view only if this is true.
    bool m_isForeignPress = false;
};

} // namespace display

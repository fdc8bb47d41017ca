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
    // Where an area in global coordinates lies in this widget, for what is laid over it.
    QRect widgetArea(const QRectF& globalArea) const { return mapFromScene(globalArea).boundingRect(); }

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
    bool m_isForeignPress = false;
};

// Where an area in global coordinates lies in the window that shows the object. Without a window the stage's
// points count as its pixels.
QRect windowArea(const DisplayObject& object, const QRectF& globalArea);

} // namespace display

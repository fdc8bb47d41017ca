#pragma once

#include "app/communication/util/Commander.h"
#include "platform/display/Group.h"
#include "platform/display/ObjectTimer.h"

#include <QPointer>
#include <map>

namespace shell {

// The student area: a place for each of its views, of which one is shown. The boxes of the course come into
// their places one after the other, so that the area opens at once.
class StudentNavigatorView : public display::Group
{
    Q_OBJECT

public:
    StudentNavigatorView();

    // The bus on which the view tells of its switches; it handles no action itself.
    void setCommander(app::Commander* commander) { m_commander = commander; }

    void resizeViews(QSizeF size);
    QSizeF parentSize() const { return m_parentSize; }

    // Of the view type; none for a type without a place.
    Group* content(const QString& viewType) const;
    // What comes into the places by and by.
    void setBoxes(const QList<std::pair<QString, DisplayObject*>>& boxes) { m_boxes = boxes; }
    // Whether all boxes are in place.
    bool isReady() const { return m_isReady; }

    void switchView(const QString& viewType);
    // Empty until the first switch.
    QString currentView() const { return m_currentView; }
    // The view shown, else the one asked for, else the course.
    QString currentViewType() const;
    QString prevState() const { return m_prevState; }

private:
    void startCreation();
    void placeNextBox();
    void finishCreation();

    QPointer<app::Commander> m_commander;
    std::map<QString, Group*> m_contents;
    QList<std::pair<QString, DisplayObject*>> m_boxes;
    QPointer<display::ObjectTimer> m_creation;
    int m_ticks = 0;
    bool m_isReady = false;
    QSizeF m_parentSize;
    QString m_currentView;
    QString m_requestedView;
    QString m_prevState;
};

} // namespace shell

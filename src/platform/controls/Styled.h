#pragma once

#include "platform/display/Component.h"
#include "platform/style/StyleSheet.h"

#include <QFont>

namespace controls {

// What gives a component its looks. The first that sets a property holds: the component itself, its style
// names (the last one first), its kind, for properties of text its containers, and the sheet's "global".
//
// A view takes part by deriving from this beside its component class; it may be given its kind there.
class Styled
{
public:
    explicit Styled(display::Component& component, const QString& kind = {});
    virtual ~Styled();
    Styled(const Styled&) = delete;
    Styled& operator=(const Styled&) = delete;

    // One style name or several, separated by blanks, with or without the point of a selector.
    const QString& styleName() const { return m_styleName; }
    void setStyleName(const QString& names);
    // An invalid value takes the own setting away.
    void setStyle(const QString& property, const QVariant& value);

    // Invalid where nothing sets the property.
    QVariant styleValue(const QString& property) const;
    double styleNumber(const QString& property, double unset = 0) const;
    bool styleFlag(const QString& property, bool unset = false) const;
    QString styleText(const QString& property, const QString& unset = {}) const;
    QColor styleColour(const QString& property, const QColor& unset = {}) const;
    style::Picture stylePicture(const QString& property) const;

    QFont font() const;
    Qt::Alignment textAlignment() const;

protected:
    // Something that gives this component its looks has changed, be it a container's style.
    virtual void styleChanged();

private:
    QVariant ownValue(const QString& property) const;
    void announce();
    static void announceBelow(display::DisplayObject& object);

    display::Component& m_component;
    QString m_kind;
    QString m_styleName;
    QList<const style::Declaration*> m_declarations; // the strongest first
    QHash<QString, QVariant> m_own;
    QMetaObject::Connection m_moves;
};

// The base of the controls that are no containers.
class Control : public display::Component, public Styled
{
    Q_OBJECT

public:
    explicit Control(const QString& kind);

    const display::PropertyTable& properties() const override { return baseProperties(); }
    static const display::PropertyTable& baseProperties();

protected:
    QRectF drawingArea() const override { return {{0, 0}, boxSize()}; }
    void arrange(QSizeF size) override;
};

} // namespace controls

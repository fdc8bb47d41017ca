#pragma once

#include "app/communication/util/Action.h"

#include <QObject>

namespace app {

// The named-action bus: components register handlers under action names, and whoever holds the bus runs an
// action by its name. All handlers of the name are called at once, in the order of registration.
//
//     commander.registerAction(SharedActions::SET_THEME, this, &Background::setTheme);
//     commander.run(SharedActions::SET_THEME, path);
//
// Names that are known only at run time go with a list of arguments, which is checked when a handler gets it.
class Commander : public QObject
{
    Q_OBJECT

public:
    using QObject::QObject;

    // False when this very registration exists already.
    bool registerAction(const QString& name, const Host& host, const Handler& handler);
    template <typename Type, typename Base, typename Method>
    bool registerAction(const QString& name, Type* host, Method Base::*method)
    {
        return registerAction(name, Host(host), Handler(host, method));
    }
    template <typename Signature, typename Type, typename Base, typename Method>
    bool registerAction(const ActionType<Signature>& type, Type* host, Method Base::*method)
    {
        return registerAction(type.name(), Host(host), Handler(type, host, method));
    }
    // The function gets the list of arguments as it was sent, or nothing.
    template <typename Signature>
    bool registerAction(const ActionType<Signature>& type, const Host& host, const Handler& handler)
    {
        return registerAction(type.name(), host, handler);
    }

    // Removes the handler under every name it was registered for, not only under this one.
    bool unregisterAction(const QString& name, const Host& host, const Handler& handler);
    void clear(const Host& host);
    void clearAll();
    bool hasAction(const QString& name, const Host& host, const Handler& handler) const;

    // False when nobody handles the action. A handler that throws is reported, ends the run, and the
    // exception goes on to the caller.
    bool run(const QString& name, const QVariantList& arguments = {});
    template <typename Signature, typename... Arguments>
    bool run(const ActionType<Signature>& type, const Arguments&... arguments)
    {
        return run(type.name(), type.arguments(arguments...));
    }

signals:
    // For those who watch the traffic: before the first handler is called, and also when there is none.
    void ran(const QString& name, const QVariantList& arguments);
    void handlerFailed(const QString& report);

private:
    using Actions = QList<Action>;

    void removeWhere(const std::function<bool(const Action&)>& matches);

    // A run holds its list, so that clearing the bus empties what the run walks through.
    QMap<QString, std::shared_ptr<Actions>> m_actions;
};

} // namespace app

/*
 * Stores registrations in one shared list per action name, in the order they came. A run takes its
 * own hold on the list and walks it by index, while registering and removing change that same list
 * in place, so both can take effect in the middle of a run. Removal by handler, by host or of
 * everything goes through removeWhere().
 */
#include "app/communication/util/Commander.h"

#include <cxxabi.h>

namespace app {

QString Host::className() const
{
    int status = 0;
    // The demangled name is allocated with malloc, hence free as the deleter. If demangling fails,
    // the pointer is null and the raw type name is used.
    const std::unique_ptr<char, decltype(&free)> name(
        abi::__cxa_demangle(m_type->name(), nullptr, nullptr, &status), free);
    return QString::fromLatin1(name ? name.get() : m_type->name());
}

bool Commander::registerAction(const QString& name, const Host& host, const Handler& handler)
{
    if (hasAction(name, host, handler))
        return false;
    // For a new name this inserts a null pointer, which must get its list before the append.
    auto& actions = m_actions[name];
    if (!actions)
        actions = std::make_shared<Actions>();
    actions->append({name, host, handler});
    return true;
}

bool Commander::unregisterAction(const QString&, const Host& host, const Handler& handler)
{
    removeWhere([&](const Action& action) { return action.host == host && action.func == handler; });
    return true;
}

void Commander::clear(const Host& host)
{
    removeWhere([&](const Action& action) { return action.host == host; });
}

void Commander::clearAll()
{
    removeWhere([](const Action&) { return true; });
}

bool Commander::hasAction(const QString& name, const Host& host, const Handler& handler) const
{
    const auto actions = m_actions.value(name);
    return actions && actions->contains(Action{name, host, handler});
}

bool Commander::run(const QString& name, const QVariantList& arguments)
{
    emit ran(name, arguments);
    const auto actions = m_actions.value(name);
    if (!actions)
        return false;
    // The length is read anew each time, since handlers register and remove others while the run goes on.
    for (qsizetype index = 0; index < actions->size(); ++index) {
        const Action action = actions->at(index); // a copy: the handler may remove itself
        const auto report = [&](const QString& message) {
            emit handlerFailed(
                QStringLiteral("Commander.run() - the call to the handler for action '%1' failed in '%2'.%3")
                    .arg(name, action.host.className(), message));
        };
        try {
            action.func(arguments);
        } catch (const std::exception& exception) {
            report(u'\n' + QString::fromUtf8(exception.what()));
            throw;
        } catch (...) {
            report({});
            throw;
        }
    }
    return true;
}

void Commander::removeWhere(const std::function<bool(const Action&)>& matches)
{
    for (auto entry = m_actions.begin(); entry != m_actions.end();) {
        // This copy keeps the list alive while its entry is erased. A run that holds the list
        // finds it empty and stops; a later registration starts a new list, which that run does
        // not see.
        const auto actions = *entry;
        actions->removeIf(matches);
        entry = actions->isEmpty() ? m_actions.erase(entry) : std::next(entry);
    }
}

} // namespace app

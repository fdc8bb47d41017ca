#include "demo/service/Trouble.h"

#include <QHash>

namespace service {

std::optional<Trouble> troubleOf(const QString& name)
{
    static const QHash<QString, Trouble> names = {
        {"delay", Trouble::Delay},
        {"hang", Trouble::Hang},
        {"cutoff", Trouble::CutOff},
        {"httperror", Trouble::HttpError},
        {"fault", Trouble::Fault},
        {"erroranswer", Trouble::ErrorAnswer},
        {"message", Trouble::Message},
        {"sessiontaken", Trouble::SessionTaken},
        {"tokenrefused", Trouble::TokenRefused},
    };
    const auto found = names.find(name.toLower());
    return found == names.end() ? std::nullopt : std::optional(*found);
}

void Troubles::expect(const QString& what, Trouble trouble, int times)
{
    const std::lock_guard lock(m_mutex);
    m_expected[what] = {trouble, times};
}

std::optional<Trouble> Troubles::next(const QString& what)
{
    const std::lock_guard lock(m_mutex);
    for (auto expected = m_expected.begin(); expected != m_expected.end(); ++expected) {
        if (!what.endsWith(expected->first))
            continue;
        const Trouble trouble = expected->second.trouble;
        if (--expected->second.times == 0)
            m_expected.erase(expected);
        return trouble;
    }
    return {};
}

bool Troubles::areOver()
{
    const std::lock_guard lock(m_mutex);
    return m_expected.empty();
}

void Troubles::sleep(std::optional<std::chrono::milliseconds> longest)
{
    std::unique_lock lock(m_mutex);
    const auto isReleased = [this] { return m_isReleased; };
    if (longest)
        m_released.wait_for(lock, *longest, isReleased);
    else
        m_released.wait(lock, isReleased);
}

void Troubles::release()
{
    const std::lock_guard lock(m_mutex);
    m_isReleased = true;
    m_released.notify_all();
}

} // namespace service

#pragma once

#include <QString>
#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>

namespace service {

// What can go wrong with one call, when the service is told so.
enum class Trouble {
    // On the way; for every kind of request.
    Delay,     // the answer takes two seconds
    Hang,      // no answer ever comes
    CutOff,    // half of the answer arrives
    HttpError, // status 503
    // In the answer of a remoting call.
    Fault,        // a fault of the server's program
    ErrorAnswer,  // an answer that says "IsError"
    Message,      // the usual answer, with a message beside it
    SessionTaken, // the answer of a session that another sign-in has ended
    TokenRefused, // the fault of a token that has expired
};

// By the names that the command line and the web take: "delay", "hang", "cutoff", "httperror" and so on.
std::optional<Trouble> troubleOf(const QString& name);

// The troubles that wait for their calls. Used by several threads.
class Troubles
{
public:
    ~Troubles() { release(); }

    // Meets the next calls of a method, or requests for a path ending so; an empty name is any.
    void expect(const QString& what, Trouble trouble, int times);
    std::optional<Trouble> next(const QString& what);
    bool areOver();

    // Waits until release(), or at most so long.
    void sleep(std::optional<std::chrono::milliseconds> longest);
    void release();

private:
    struct Expected
    {
        Trouble trouble;
        int times;
    };

    std::mutex m_mutex;
    std::condition_variable m_released;
    bool m_isReleased = false;
    std::map<QString, Expected> m_expected;
};

} // namespace service

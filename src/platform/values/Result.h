#pragma once

#include <QString>
#include <tl/expected.hpp>

namespace values {

// What went wrong with something that came from outside: a kind for the program, a sentence for people.
struct Error
{
    enum class Kind {
        Damaged,  // the data breaks its format
        TooLarge, // a limit on size, count or nesting was passed
        NotFound,
        Refused,     // unsafe or not allowed
        Unavailable, // no connection, no device, no space
        Cancelled,
        TimedOut,
    };

    Kind kind = Kind::Damaged;
    QString message;
};

template <typename T>
using Result = tl::expected<T, Error>;

inline tl::unexpected<Error> failure(Error::Kind kind, const QString& message)
{
    return tl::unexpected<Error>(Error{kind, message});
}

} // namespace values

// What can fail is everywhere, so these three are written short.
using values::Error;
using values::failure;
using values::Result;

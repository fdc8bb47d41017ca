#pragma once

#include <QString>
#include <random>

namespace values {

// The program's source of chance. Tests seed it to know what comes.
class Random
{
public:
    Random();
    explicit Random(quint64 seed);

    // Uniform in [0, 1).
    double fraction();
    // Uniform in 0 … count - 1; 0 when there is nothing to choose from.
    int below(int count);

    // A new GUID of 36 characters, letters in upper case.
    QString guid();

private:
    std::mt19937_64 m_engine;
};

} // namespace values

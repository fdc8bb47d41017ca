#pragma once

#include <QtGlobal>

namespace app {

// Picks avatar faces and questions. Its sequence is the same in every run of the program, which never seeds
// it: the same steps lead to the same questions.
class RandomNumberGenerator
{
public:
    static void setSeed(quint32 seed) { r = seed; }

    // A whole number from low to high.
    static int integer(int low, int high);
    // From 0 up to but without 1.
    static double randomNumber();

private:
    static quint32 next();

    static inline quint32 r = 0;
};

} // namespace app

#include "app/util/RandomNumberGenerator.h"

#include <cmath>

namespace app {

static constexpr double A = 3740067437;
static constexpr double C = 11;
static constexpr quint32 RANGE = 131072;

quint32 RandomNumberGenerator::next()
{
    // In floating point, which rounds the first step after a large seed; all later ones are exact.
    r = quint32(std::fmod(A * r + C, RANGE));
    return r >> 3;
}

int RandomNumberGenerator::integer(int low, int high)
{
    const qint64 output = next();
    const qint64 count = qint64(high) - low + 1;
    return count == 0 ? 0 : int(low + output % qAbs(count));
}

double RandomNumberGenerator::randomNumber()
{
    return double(next()) / (RANGE >> 3);
}

} // namespace app

/*
 * Draws fractions, bounded numbers and GUIDs from one engine, so the same seed and order of calls
 * repeat the same results.
 */
#include "platform/values/Random.h"

#include <QRandomGenerator>
#include <QUuid>

namespace values {

Random::Random()
    : Random(QRandomGenerator::system()->generate64())
{
}

Random::Random(quint64 seed)
    : m_engine(seed)
{
}

double Random::fraction()
{
    // 53 random bits fill the fraction of a double exactly, so the result never rounds up to 1.
    return static_cast<double>(m_engine() >> 11) * 0x1.0p-53;
}

int Random::below(int count)
{
    // A count of 6 and a fraction of 0.99 give 5.94, cut to 5; without a positive count the engine
    // does not advance.
    return count > 0 ? static_cast<int>(fraction() * count) : 0;
}

QString Random::guid()
{
    const quint64 high = m_engine();
    const quint64 low = m_engine();
    // Index 0 is the highest byte.
    const auto byte = [low](int index) { return static_cast<uchar>(low >> (56 - 8 * index)); };
    // The masks set version 4 and the variant bits 10, which leaves 122 random bits.
    const QUuid id(static_cast<uint>(high >> 32), static_cast<ushort>(high >> 16),
                   static_cast<ushort>((high & 0x0fff) | 0x4000), static_cast<uchar>((byte(0) & 0x3f) | 0x80),
                   byte(1), byte(2), byte(3), byte(4), byte(5), byte(6), byte(7));
    return id.toString(QUuid::WithoutBraces).toUpper();
}

} // namespace values

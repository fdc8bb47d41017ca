#pragma once

namespace movie {

// Sprites can hold each other, and a few of them can describe millions of instances. Whoever walks down
// through them carries one of these along.
class Descent
{
public:
    // False when the instance is to be left out; otherwise `leave` follows.
    bool enter()
    {
        if (m_depth >= deepestNesting || !spend(1))
            return false;
        ++m_depth;
        return true;
    }
    void leave() { --m_depth; }

    // Pays for work that costs as much as drawing so many instances.
    bool spend(int instances)
    {
        m_left -= instances;
        return m_left >= 0;
    }

private:
    static constexpr int deepestNesting = 32;

    int m_depth = 0;
    int m_left = 100'000;
};

} // namespace movie

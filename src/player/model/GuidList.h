#pragma once

#include <QHash>
#include <QList>
#include <QString>
#include <array>
#include <optional>

namespace player {

struct GuidDetails
{
    QString guid; // without hyphens
    int type = 0;
};

// The questions of one level, drawn at random: none comes again before all others were drawn.
class Level
{
public:
    void addGuid(const QString& guid, int type);
    bool isEmpty() const { return m_guids.isEmpty(); }
    int size() const { return int(m_guids.size()); }
    bool contains(const QString& guid) const;

    // None from an empty level.
    std::optional<QString> randomGuid();
    // As if it had just been drawn.
    void setDrawn(const QString& guid);
    // It is never drawn.
    void leaveOut(const QString& guid);
    // None when there is no other question.
    std::optional<QString> randomGuidExcluding(const QString& guid);

    int maxType() const; // -1 without questions
    QList<GuidDetails> guidsOfType(int type) const;

private:
    QList<GuidDetails> m_guids; // those not drawn yet come first
    int m_unused = 0;
};

// The catalogue of a package's questions, by level from 1 to 3. Level 0 holds questions that are never drawn.
class GuidList
{
public:
    explicit GuidList(const QString& file);

    std::array<Level, 4> levels;

    bool contains(const QString& guid) const;
    // The student has met this question in an earlier sitting of the attempt.
    void setDrawn(QString guid);
    // The package has no such question any more.
    void leaveOut(const QString& guid);
    // From the level, or where it has no questions from level 1, or else from any; none when there is not one
    // question.
    std::optional<QString> randomGuid(int level);
};

} // namespace player

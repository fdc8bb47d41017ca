from fractions import Fraction

from question import Question, spread


def number(value):
    """A decimal with one place where it has any: 2.4, 3.0, but 30 for whole lines."""
    return str(value) if isinstance(value, int) else f"{float(value):.1f}"


def questions(random, culture):
    def about(level, text, start, step, begin, goal):
        answer = start + step * goal
        assert (answer - start) / step == goal
        return Question(
            level, text, number(answer), data=[number(start), number(start + 10 * step), begin, goal]
        )

    inner = [mark for mark in range(1, 10)]
    lines = [(0, 1), (10, 1), (20, 2), (0, 5), (0, 10), (50, 5)]
    sits = [(start, step, goal) for start, step in lines for goal in inner]
    hops = [(start, step, begin, goal) for start, step in lines for begin in range(7) for goal in range(begin + 2, 10)]
    tenths = [(Fraction(start), goal) for start in range(6) for goal in inner]
    return (
        [about(1, "Which number is the frog sitting on?", *line, 0, goal) for *line, goal in spread(random, sits, 12)]
        + [
            about(2, f"The frog makes {goal - begin} hops to the right. Where does it land?", *line, begin, goal)
            for *line, begin, goal in spread(random, hops, 12)
        ]
        + [
            about(3, "Which decimal is the frog sitting on?", start, Fraction(1, 10), 0, goal)
            for start, goal in spread(random, tenths, 12)
        ]
    )

from fractions import Fraction
from math import gcd

from question import Question, formula, fraction, spread


def questions(random, culture):
    def about(level, text, parts, taken, first, second, answer):
        formulas = [formula(fraction(*first)), formula(fraction(*second))]
        return Question(level, text, str(answer), data=[parts, taken], text=formulas)

    named = [(taken, parts) for parts in (2, 3, 4, 5, 6, 8) for taken in range(1, parts)]
    named_questions = [
        about(1, "How many parts are coloured, out of how many?", parts, taken, (taken, parts), (1, 2), f"{taken}/{parts}")
        for taken, parts in spread(random, [(a, b) for a, b in named if gcd(a, b) == 1], 14)
    ]

    # Bars of 4 to 12 parts, two to four of which make one part of the fraction.
    finer = [
        (taken, parts, parts * times)
        for taken, parts in ((1, 2), (1, 3), (2, 3), (1, 4), (3, 4), (2, 5), (5, 6))
        for times in (2, 3, 4)
        if parts * times <= 12
    ]
    equal_questions = []
    for taken, parts, bar in spread(random, finer, 12):
        answer = taken * bar // parts
        assert Fraction(answer, bar) == Fraction(taken, parts)
        text = "Colour this part of the bar. Tap plus and minus."
        equal_questions.append(about(2, text, bar, answer, (taken, parts), (1, 2), answer))

    pairs = [(a, b) for a in named for b in named if a != b and 0 < Fraction(*a) - Fraction(*b) < Fraction(1, 3)]
    larger_questions = []
    for larger, smaller in spread(random, pairs, 14):
        answer = random.choice((1, 2))
        shown = (larger, smaller) if answer == 1 else (smaller, larger)
        larger_questions.append(
            about(3, "Which fraction is larger?", larger[1], larger[0], *shown, answer)
        )
    return named_questions + equal_questions + larger_questions

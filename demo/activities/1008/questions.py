from question import Question, formula, row, spread


def questions(random, culture):
    def about(level, text, answer, shown, begin, kind=1, solution=None):
        texts = [formula(row(shown)), formula(row(begin)), solution or answer]
        return Question(level, text, str(answer), text=texts, type=kind)

    result = []
    for times, x, plus in spread(
        random, [(t, x, p) for t in (1, 1, 2, 3, 4, 5) for x in range(2, 13) for p in range(1, 13)], 14
    ):
        term = "x" if times == 1 else f"{times}x"
        assert (times * x + plus - plus) // times == x
        result.append(about(1, "Solve the equation.", x, f"{term} + {plus} = {times * x + plus}", "x ="))

    for letter, a, b in spread(random, [(v, a, b) for v in "abxy" for a in range(2, 9) for b in range(2, 9)], 7):
        result.append(about(2, "Write this as one term.", f"{a + b}{letter}", f"{a}{letter} + {b}{letter}", letter))
    for a, b, x in spread(random, [(a, b, x) for a in range(2, 6) for b in range(1, 10) for x in range(2, 8)], 7):
        result.append(
            about(2, "What is the value of the expression?", a * x + b, f"{a}x + {b}", f"x = {x}", kind=2)
        )

    for a, b, sign in spread(random, [(a, b, s) for a in range(2, 8) for b in range(2, 10) for s in "+−"], 14):
        # The same value on both sides, whatever x is.
        signed = b if sign == "+" else -b
        assert all(a * (x + signed) == a * x + (1 if sign == "+" else -1) * a * b for x in range(-3, 4))
        name = "plus" if sign == "+" else "minus"
        solution = f"{a}x {sign} {a * b}"
        result.append(
            about(3, "Expand the brackets.", f"{name};{a * b}", f"{a}(x {sign} {b})", f"= {a}x", solution=solution)
        )
    return result

from question import Question, spread

SMALL = (
    "zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen "
    "seventeen eighteen nineteen"
).split()
TENS = "twenty thirty forty fifty sixty seventy eighty ninety".split()


def words(number):
    if number < 20:
        return SMALL[number]
    if number < 100:
        return TENS[number // 10 - 2] + (f"-{SMALL[number % 10]}" if number % 10 else "")
    size, name = (100, "hundred") if number < 1000 else (1000, "thousand")
    text = f"{SMALL[number // size]} {name}"
    rest = number % size
    return text + (" and " if 0 < rest < 100 else " " if rest else "") + (words(rest) if rest else "")


def questions(random, culture):
    def about(level, text, answer, first, second=111, written="one"):
        solution = str(answer).replace(";", "")
        return Question(level, text, str(answer), data=[*str(first), *str(second)], text=[written, solution])

    assert words(3040) == "three thousand and forty" and words(7512) == "seven thousand five hundred and twelve"
    blocks = [n for n in range(101, 1000) if max(map(int, str(n))) < 10]
    written = [n for n in range(1001, 10000) if "0" in str(n)]
    # Sums of three digits in which something is carried, but never beyond the hundreds.
    sums = [
        (a, b)
        for a in range(112, 880)
        for b in range(112, 880)
        if a + b < 1000 and a % 10 + b % 10 > 9 and "0" not in f"{a}{b}"
    ]
    return (
        [about(1, "Which number do the blocks show?", ";".join(str(n)), n) for n in spread(random, blocks, 12)]
        + [
            about(2, "Write the number into the table.", ";".join(str(n)), 111, written=words(n))
            for n in spread(random, written, 12)
        ]
        + [about(3, "Add. Begin with the ones.", a + b, a, b) for a, b in spread(random, sums, 12)]
    )

from question import Question, spread


def questions(random, culture):
    def about(level, text, a, b, answer):
        return Question(level, text, str(answer), data=[a, b, a + b], text=[f"Count on from {a} to {a + b}."])

    small = [(a, b) for a in range(1, 8) for b in range(1, 8) if 4 <= a + b <= 10]
    over_ten = [(a, b) for a in range(3, 10) for b in range(3, 10) if a + b > 10]
    return (
        [about(1, "How many ladybirds are there altogether?", a, b, a + b) for a, b in spread(random, small, 12)]
        + [about(2, "Fill up the ten first. What is the sum?", a, b, a + b) for a, b in spread(random, over_ten, 12)]
        + [about(3, "Which number is missing?", a, b, b) for a, b in spread(random, over_ten, 12)]
    )

from question import Question, spread


def questions(random, culture):
    def about(level, text, answer, wrong):
        choices = [answer, *wrong]
        random.shuffle(choices)
        return Question(level, text, str(answer), choices=choices)

    def double(level, number):
        return about(level, f"What is double {number}?", 2 * number, [2 * number - 1, 2 * number + 2, number + 2])

    def half(number):
        return about(3, f"What is half of {number}?", number // 2, [number // 2 + 1, number // 2 - 1, number // 2 + 10])

    return (
        [double(1, number) for number in spread(random, range(4, 16), 10)]
        + [double(2, number) for number in spread(random, range(16, 50), 10)]
        + [half(number) for number in spread(random, range(20, 100, 2), 10)]
    )

from question import Question, spread


def treasures(random):
    for islands, each in ((2, 2), (2, 3), (2, 4), (2, 5), (2, 6)):
        coins = islands * each
        places = "".join(f"[island{n + 1};island;{120 + 310 * n};180;0;0;spot]" for n in range(islands))
        chest = f"[chest;chest;50;460;0;0;none;coin;{coins}]"
        text = f"Share the {coins} coins fairly between the islands."
        answer = ",".join([str(each)] * islands)
        yield Question(1, text, answer, data=[places, chest], text=[f"{each} coins on each island"], answers=[answer])


def pencils(random):
    for length in spread(random, range(4, 12), 5):
        text = "How long is the pencil? Put the ruler under it."
        yield Question(1, text, str(length), data=[f"[pencil;{40 * length};300;160]"], text=[""], type=2)


def patterns(random):
    rows = ["1,2,1,2,1,2", "1,2,3,1,2,3", "1,1,2,1,1,2", "4,3,3,4,3,3", "2,4,1,2,4,1"]
    for row in rows:
        shapes = row.split(",")
        gaps = sorted(spread(random, range(3, 6), 2))
        answer = ",".join(shapes[gap] for gap in gaps)
        shown = ",".join("0" if place in gaps else shape for place, shape in enumerate(shapes))
        colours = ",".join(map(str, spread(random, [1, 3, 5, 7, 8, 9], 4)))
        yield Question(2, "Which shapes are missing?", answer, data=["-"] * 5 + [colours, shown], answers=[answer])


def tens(random):
    for green in spread(random, range(2, 9), 5):
        text = f"There are {green} green circles. How many yellow ones make it 10?"
        yield Question(2, text, str(10 - green), data=[green, 10, 10 - green], type=2)


def tables(random):
    for factor in (4, 6, 7, 8, 9):
        count = random.choice((2, 3))
        right = spread(random, range(factor, 61, factor), count)
        shown = right + spread(random, [n for n in range(2, 61) if n % factor], 5 - count)
        random.shuffle(shown)
        answer = ",".join([str(n) for n in shown if n % factor == 0] + ["n/a"] * (5 - count))
        cards = "".join(f"[{n};card{n};{112 + 120 * place};420]" for place, n in enumerate(shown))
        text = f"Which numbers are in the {factor} times table? Put them into the grid."
        yield Question(3, text, answer, data=[cards], text=[f"{factor} times table", ""], answers=[answer])


def sets(random):
    for first, second in ((2, 3), (2, 5), (3, 4), (3, 5), (2, 7)):
        numbers = range(2, 43)
        left = spread(random, [n for n in numbers if n % first == 0 and n % second], 3)
        right = spread(random, [n for n in numbers if n % second == 0 and n % first], 2)
        both = spread(random, [n for n in numbers if n % first == 0 and n % second == 0], 2)
        shown = left + right + both
        random.shuffle(shown)
        parts = [sorted(part) for part in (left, right, both)]
        yield Question(
            3,
            "Put each number where it belongs.",
            ";".join(" ".join(map(str, part)) for part in parts),
            data=[",".join(map(str, shown))],
            text=[f"multiples of {first}", f"multiples of {second}"],
            type=2,
            answers=["%".join(map(str, part)) for part in parts],
        )


def questions(random, culture):
    makers = (treasures, pencils, patterns, tens, tables, sets)
    return [question for make in makers for question in make(random)]

from math import acos, degrees

from question import Question, spread

WAYS = {0: "right", 1: "down", 2: "left", 3: "up"}


def shapes(random):
    for sides in range(3, 8):
        shown = spread(random, [n for n in range(3, 9) if n != sides], 4) + [sides]
        random.shuffle(shown)
        yield Question(1, f"Mark the shape with {sides} sides. Another tap takes a mark away.", str(sides), data=shown, choices=shown)


def walk(random, count):
    """Moves inside the grid that turn at each corner: cell, length, way."""
    while True:
        cell = start = random.randrange(1, 26)
        moves = []
        way = random.randrange(4)
        for _ in range(count):
            row, column = divmod(cell - 1, 5)
            room = (4 - column, 4 - row, column, row)[way]
            if room == 0:
                break
            length = random.randrange(1, min(room, 3) + 1)
            moves.append((cell, length, way))
            cell += length * (1, 5, -1, -5)[way]
            way = (way + random.choice((1, 3))) % 4
        if len(moves) == count and cell != start:
            return start, moves, cell


def paths(random, level):
    for _ in range(4):
        start, moves, end = walk(random, level + 1)
        told = ", then ".join(f"{length} {WAYS[way]}" for _, length, way in moves)
        pictures = ",".join(str(random.randrange(1, 6)) for _ in range(25))
        data = [start, *(",".join(map(str, move)) for move in moves), pictures]
        yield Question(level, f"Start at the green cell. Go {told}. Where do you end?", str(end), data=data, type=max(2, level))


def sizes(random):
    for picture, first, factor in ((1, 1, 2), (2, 1, 3), (1, 0.7, 4), (2, 0.8, 2)):
        data = [picture, "-", first, "-", round(first * factor, 1)]
        yield Question(1, "How many times as high as A is B?", str(factor), data=data, type=3)


def seesaws(random):
    for _ in range(4):
        answer = random.randrange(1, 5)
        beside = random.randrange(2, 6)
        first = random.randrange(1, answer + beside)
        loaded = f"{first},{answer + beside - first}"
        gap = f"{beside},0"
        isRight = random.random() < 0.5
        sides = [loaded, f"0,{beside}"] if isRight else [gap, loaded]
        data = [1, "-", *sides, "right" if isRight else "left"]
        yield Question(2, "Tap the weight that makes the see-saw level.", str(answer), data=data)


def triangles(random):
    for factor, upper, middle in ((2, 3, 4), (3, 2, 5), (2, 5, 6), (4, 2, 3)):
        texts = ["?", upper, upper * (factor - 1), middle, "A", "C", "D", "F", "G"]
        text = "FG is parallel to CD. How long is CD?"
        yield Question(2, text, str(factor * middle), questions=["-", "-", *texts], type=3)


def angle_between(first, second, opposite):
    return round(degrees(acos((first**2 + second**2 - opposite**2) / (2 * first * second))))


def twins(random):
    for sides in ((8, 6, 5), (9, 7, 4), (12, 9, 7), (10, 8, 6)):
        asked = random.randrange(3)
        shown = [f"{side} cm" for side in sides]
        missing = ["x" if place == asked else "" for place in range(3)]
        base, right, left = sides
        corners = [angle_between(base, left, right), angle_between(base, right, left)]
        angles = [f"{corner}°" for corner in (*corners, 180 - sum(corners))]
        text = ["-"] * 4 + [",".join(shown + angles), ",".join(missing + angles)]
        yield Question(3, "The triangles are equal. How many cm is x?", str(sides[asked]), text=text)


def tanks(random):
    """The first numbers stand one step from the corner, which is then zero for both axes."""
    for levels in ((20, 50, 30, 80), (60, 30, 70, 10), (10, 40, 60, 90), (80, 50, 20, 40)):
        data = [f"{levels[1]},3", "-,5", levels[0], "-", levels[2] - 10, "100,10", "10,1", f"{levels[3]},9"]
        text = "How many litres are in the tank after 5 minutes?"
        yield Question(3, text, str(levels[2]), data=data, questions=["-,-,minutes,litres"], type=2)


def questions(random, culture):
    makers = (shapes, sizes, seesaws, triangles, twins, tanks)
    found = [question for make in makers for question in make(random)]
    return found + [question for level in (1, 2, 3) for question in paths(random, level)]

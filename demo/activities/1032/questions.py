from math import pi

from question import Question, fraction, spread


def intercepts(random):
    for p, q in ((4, 6), (-8, 4), (6, -6), (-4, -8), (2, 10)):
        data = ["-"] * 9 + [p, q]
        text = ["-"] * 14 + ["x", "y"]
        yield Question(1, "Where does the line meet the x axis?", str(p), data=data, text=text)


def throws(random):
    """The curve lands after eight seconds."""
    seconds = ",".join(map(str, range(1, 11)))
    for height in (4, 6, 7, 8, 9):
        heights = ",".join(str(height * step // 4) for step in range(5))
        metres = ",".join(map(str, range(1, height + 2)))
        data = [heights, 8, "-", "-", 4]
        text = "A ball flies up and comes down. How many metres high does it get?"
        yield Question(1, text, str(height), data=data, questions=["-", seconds, metres], type=2)


def points(random):
    for slope, height, x in ((1, -2, 4), (-1, 2, -4), (2, 0, 2), (0.5, 3, -6), (-2, -4, -4)):
        line = int(slope * x + height)
        above = random.randrange(2, min(6, 10 - line))
        data = [x, line + above, slope, height]
        yield Question(2, "How many units above the line is the point?", str(above), data=data)


def copies(random):
    sides = {1: (6, 5, 5), 2: (7, 4, 7, 4), 3: (5, 4, 5, 4), 4: (4, 5, 8, 5), 5: (3, 3, 3, 3, 3), 6: (10, 13, 8)}
    for figure in spread(random, sides, 5):
        factor = random.choice((2, 3, 4))
        asked = random.randrange(len(sides[figure]))
        copy = [f"{factor * side}" for side in sides[figure]]
        answer = copy[asked]
        if figure == 5:
            copy = [""] * 5
            copy[(asked + 2) % 5] = answer
        copy[asked] = "?"
        labels = [",".join(copy), ",".join(map(str, sides[figure]))]
        text = "The second shape is an enlarged copy. How long is the side marked with “?”?"
        yield Question(2, text, answer, data=[figure], questions=["-", *labels], type=2)


def meetings(random):
    for picture, (x, y) in enumerate(((-1, 1), (2, 3), (0, -4), (3, -2), (-4, 2))):
        first = [f"({x - 5}, {y - 5})", f"({x + 5}, {y + 5})"]
        second = [f"({x - 6}, {y + 3})", f"({x + 6}, {y - 3})"]
        data = ["-"] * 6 + first + second + ["-"] * 4 + [picture % 3 + 1]
        text = "Two roads cross. What is x at the crossing?"
        yield Question(3, text, str(x), data=data)


def angles(random):
    for degrees, above, below in ((30, "π", 6), (60, "π", 3), (90, "π", 2), (120, "2π", 3), (270, "3π", 2)):
        formula = f'<math mathsize="12">{fraction(above, below)}</math>'
        text = "How many degrees is the angle?"
        yield Question(3, text, str(degrees), data=[f"{degrees * pi / 180:.6f}"], questions=["-", "-", formula], type=2)


def questions(random, culture):
    return [q for make in (intercepts, throws, points, copies, meetings, angles) for q in make(random)]

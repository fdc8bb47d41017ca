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
    # As the figures are drawn. The pentagon has equal sides only: none of them could be shown beside the answer.
    sides = {1: (9, 10, 10), 2: (7, 4, 7, 4), 3: (5, 4, 5, 4), 4: (4, 5, 8, 5), 6: (8, 10, 6)}
    # Where each side of the copy has its label.
    places = {
        1: ((8, 130), (150, 196), (150, 64)),
        2: ((226, 130), (130, 258), (34, 130), (130, 2)),
        3: ((222, 158), (116, 234), (38, 102), (144, 26)),
        4: ((230, 130), (142, 231), (30, 130), (142, 29)),
        6: ((14, 130), (155, 142), (130, 12)),
    }
    for figure in spread(random, sides, 5):
        factor = random.choice((2, 3, 4))
        asked = random.randrange(len(sides[figure]))
        answer = factor * sides[figure][asked]
        copy = ["" if factor * side == answer else str(factor * side) for side in sides[figure]]
        copy[asked] = "?"
        labels = [",".join(copy), ",".join(map(str, sides[figure]))]
        x, y = places[figure][asked]
        solution = [485 + x + (-32 if x < 60 else 32), 150 + y]
        text = "The second shape is an enlarged copy. How long is the side marked with “?”?"
        yield Question(2, text, str(answer), data=[figure, *solution], questions=["-", *labels], type=2)


def meetings(random):
    for picture, (x, y) in enumerate(((-1, 1), (2, 3), (0, -4), (3, -2), (-4, 2))):
        first = [f"({x - 5}, {y - 5})", f"({x + 5}, {y + 5})"]
        second = [f"({x - 6}, {y + 3})", f"({x + 6}, {y - 3})"]
        data = ["-"] * 6 + first + second + ["-"] * 4 + [picture % 3 + 1]
        text = "Two roads cross. What is x at the crossing?"
        yield Question(3, text, str(x), data=data)


def angles(random):
    for degrees, above, below in ((30, "π", 6), (60, "π", 3), (90, "π", 2), (120, "2π", 3), (45, "π", 4)):
        formula = f'<math mathsize="12">{fraction(above, below)}</math>'
        text = "How many degrees is the angle?"
        yield Question(3, text, str(degrees), data=[f"{degrees * pi / 180:.6f}"], questions=["-", "-", formula], type=2)


def questions(random, culture):
    return [q for make in (intercepts, throws, points, copies, meetings, angles) for q in make(random)]

from question import Question, spread

CHANCES = ["Impossible", "Unlikely", "Even chance", "Likely", "Certain"]
MEANINGS = [
    "It can never happen.",
    "It happens less than half of the time.",
    "It happens half of the time.",
    "It happens more than half of the time.",
    "It always happens.",
]


def balls(random):
    lines = [(0, 10, 1), (0, 10, 5), (5, 15, 5), (10, 20, 2), (0, 20, 5)]
    for first, last, step in lines:
        number = random.choice([n for n in range(first + 1, last) if n % step or step == 1])
        yield Question(1, f"Put the ball on {number}.", str(number), data=[first, last, step], text=[number])


def sums(random):
    for start, more in spread(random, [(a, b) for a in range(2, 12) for b in range(2, 8)], 5):
        total = start + more
        yield Question(1, f"What is {start} + {more}?", str(total), data=[start, more], text=[total], type=2)


def weights(random):
    shoe, teapot, ball, books, pineapple = 2, 3, 6, 8, 10
    for thing, weight in ((shoe, 1), (pineapple, 2), (teapot, 3), (ball, 5), (books, 4)):
        text = "How heavy is it? Put it on the scale."
        yield Question(2, text, str(weight), data=[10 * weight, thing], text=[weight, ""])


def scales(random):
    for count in (2, 3, 4, 3, 4):
        things = spread(random, range(1, 11), count)
        order = spread(random, range(1, 5), count)
        heaviest = order.index(max(order)) + 1
        # Where the row's first scale stands, and how far the next one is.
        first, step = {2: (196, 200), 3: (110, 185), 4: (60, 160)}[count]
        arrow = 92 + first + step * (heaviest - 1)
        data = [",".join(map(str, things)), ",".join(map(str, order))]
        text = "Which one is the heaviest? Tap its scale."
        yield Question(2, text, str(heaviest), data=data, text=[heaviest, arrow], type=2)


def chances(random):
    bag = "A bag holds 10 marbles. {} of them {} red. How likely is it that you take a red one?"
    for red in (0, 2, 5, 8, 10):
        place = 0 if red == 0 else 1 if red < 5 else 2 if red == 5 else 3 if red < 10 else 4
        text = bag.format(red or "None", "is" if red == 0 else "are")
        yield Question(3, text, str(place + 1), data=[",".join(CHANCES + MEANINGS)], text=[place + 1] + [""] * 7)


def dice(random):
    """Cells are even and odd, above in red and below in blue."""
    for _ in range(5):
        cells = [*range(4), *spread(random, range(4), 2)]
        random.shuffle(cells)
        faces = ",".join(str(random.choice((1, 3, 5) if cell % 2 else (2, 4, 6))) for cell in cells)
        colours = ",".join("0xD64545" if cell < 2 else "0x2474C6" for cell in cells)
        held = [[str(number) for number, its in enumerate(cells, 1) if its == cell] for cell in range(4)]
        answer = ",".join(map(";".join, held))
        headings = ["even", "odd", "red", "blue"]
        shown = faces.split(",")
        solution = [" ".join(face for face, its in zip(shown, cells) if its == cell) for cell in range(4)]
        data = [faces, colours, "1,2,3,4,5,6"]
        yield Question(3, "Sort all six dice.", answer, data=data, text=headings + solution, type=2, answers=[answer])


def questions(random, culture):
    return [q for make in (balls, sums, weights, scales, chances, dice) for q in make(random)]

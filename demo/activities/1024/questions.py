from question import Question, spread

RED = 1
COLOURS = [0, 2, 3, 5, 6]  # all others that a board knows


def tiles(names):
    """The items of a board, in a row below its boxes."""
    return "".join(f"[{name};tile;{125 + 150 * place};430]" for place, name in enumerate(names))


def listed(values):
    return ",".join(map(str, values))


def numbers(random):
    for number in spread(random, range(21, 99), 5):
        tens, ones = divmod(number, 10)
        others = {ones * 10 + tens, number + 10, number - 10, number + 1, number - 1} - {number}
        shown = [number, *spread(random, sorted(others), 4)]
        random.shuffle(shown)
        pads = "".join(f"[pad;;{n};{38 + 150 * place};200;32;0x22304A;46;center;bottom]" for place, n in enumerate(shown))
        text = f"Which number has {tens} tens and {ones} ones? Put the star on it."
        yield Question(1, text, str(shown.index(number) + 1), data=[pads])


def odd_or_even(random):
    for number in spread(random, range(10, 100), 5):
        answer = "even" if number % 2 == 0 else "odd"
        card = f"[card;cardHeld;{number};350;440;32;0xFFFFFF;42;center;middle]"
        yield Question(1, f"Is {number} odd or even? Put the card where it belongs.", answer, data=[card], type=2)


def red_shapes(random):
    for count in (1, 2, 2, 3, 3):
        names = spread(random, ["circle", "square", "triangle", "star", "heart"], 4)
        red = spread(random, range(4), count)
        colours = [RED if place in red else random.choice(COLOURS) for place in range(4)]
        answer = ";".join(name.capitalize() for place, name in enumerate(names) if place in red)
        yield Question(2, "Put the red tiles into the boxes.", answer, data=[tiles(names), listed(colours)], answers=[answer])


def four_sides(random):
    for count in (1, 2, 2, 3, 3):
        names = spread(random, ["square", "rhombus", "trapezium"], count)
        names += spread(random, ["triangle", "pentagon", "hexagon"], 4 - count)
        random.shuffle(names)
        right = [name for name in names if name in ("square", "rhombus", "trapezium")]
        answer = ";".join(right + ["n/a"] * (4 - count))
        data = [tiles(names), listed(random.choice(COLOURS) for _ in names)]
        yield Question(2, "Put the shapes with four sides into the boxes.", answer, data=data, type=2, answers=[answer])


def arrows(random):
    ways = {"up": 0, "to the right": 90, "down": 180, "to the left": 270}
    for way in ("to the right", "down", "to the left", "up", "to the right"):
        count = random.choice((1, 2, 3))
        angles = [ways[way]] * count + spread(random, [a for a in ways.values() if a != ways[way]], 4 - count)
        random.shuffle(angles)
        right = [name for name, angle in zip("abcd", angles) if angle == ways[way]]
        answer = ",".join(right + ["n/a"] * (4 - count))
        data = [tiles("abcd"), listed(angles), listed(random.choice(COLOURS) for _ in angles)]
        yield Question(3, f"Put the arrows that point {way} into the boxes.", answer, data=data, answers=[answer])


def multiples(random):
    for factor in (3, 4, 5, 6, 7):
        count = random.choice((2, 3))
        right = spread(random, range(factor, 31, factor), count)
        shown = right + spread(random, [n for n in range(2, 31) if n % factor], 4 - count)
        random.shuffle(shown)
        answer = ";".join(map(str, sorted(right)))
        data = [tiles(shown), "0,0,0,0", listed(random.choice(COLOURS) for _ in shown)]
        text = f"Which numbers are in the {factor} times table? Put them into the boxes."
        yield Question(3, text, answer, data=data, type=2, answers=[answer])


def questions(random, culture):
    makers = (numbers, odd_or_even, red_shapes, four_sides, arrows, multiples)
    return [question for make in makers for question in make(random)]

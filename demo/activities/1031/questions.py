from question import Question, spread

COLOURS = ["red", "green", "pink"]


def crossings(random):
    for slope, height in ((1, 4), (2, 12), (-1, 8), (0.5, -6), (-0.5, 24)):
        text = "Where does the line meet the y axis?"
        yield Question(1, text, str(height), data=["-"] * 5 + [f"{slope},{height}"], text=["y,x"])


def values(random):
    for slope, height, x in ((1, 2, 4), (-1, 2, 4), (0.5, 4, 8), (2, -4, 4), (-0.5, -2, 4)):
        data = [f"{slope},{height}"] + ["-"] * 4 + [height]
        text = f"What is y where x is {x}?"
        yield Question(1, text, str(int(slope * x + height)), data=data, text=["x,y"], type=2)


def written(slope, height):
    times = {1: "", -1: "−"}.get(slope, str(slope).replace("-", "−"))
    return f"y = {times}x" + (f" + {height}" if height > 0 else f" − {-height}" if height else "")


def lines(random):
    pool = [(slope, height) for slope in (-3, -2, -1, 1, 2, 3) for height in (-6, -3, 0, 3, 6)]
    for _ in range(5):
        shown = spread(random, pool, 3)
        right = random.randrange(3)
        text = f"Which line is {written(*shown[right])}?"
        data = [f"{slope},{height}" for slope, height in shown]
        yield Question(2, text, COLOURS[right], data=data, text=["-"] * 6 + ["x,y"], type=1, choices=COLOURS)


def curves(random):
    pool = {
        "y = x²": "1,0,0,2",
        "y = 6 − x²": "-1,0,6,2",
        "y = x³": "1,0,0,3",
        "y = 2ˣ": "2,1,0,4",
        "y = 8 ÷ x": "8,0,0,5",
        "y = x + 3": "1,3,0,1",
    }
    for right in spread(random, pool, 5):
        shown = spread(random, [name for name in pool if name != right], 2) + [right]
        random.shuffle(shown)
        text = f"Which graph is {right}?"
        data = [pool[name] for name in shown]
        answer = COLOURS[shown.index(right)]
        yield Question(2, text, answer, data=data, text=["-"] * 6 + ["x,y"], type=2, choices=COLOURS)


def circles(random):
    for order in ((2, 3, 1), (3, 1, 2), (1, 3, 2), (2, 1, 3), (3, 2, 1)):
        radii = spread(random, range(2, 7), 3)
        data = [number for radius in radii for number in (random.randrange(-3, 4), random.randrange(-3, 4), radius)]
        hint = "   ".join(f"{place}: radius {radius}" for place, radius in enumerate(radii, 1))
        yield Question(3, "Which circle is it? Write its number.", ";".join(map(str, order)), data=data, text=[hint, *order])


def regions(random):
    """A steep line that climbs and a flat one that falls."""
    asked = {
        "above the red line and above the green line": 4,
        "below the red line and above the green line": 1,
        "below the red line and below the green line": 2,
        "above the red line and below the green line": 3,
    }
    for steep, flat in ((3, 2), (-4, 0), (0, -2), (5, 4), (-2, 3)):
        middle = ((flat - steep) * 0.4, steep + 2 * (flat - steep) * 0.4)
        top, bottom = ((10 - steep) / 2, 10), ((-10 - steep) / 2, -10)
        left, right = (-10, 5 + flat), (10, flat - 5)
        corners = [(top, middle, right), (right, middle, bottom), (bottom, middle, left), (top, middle, left)]
        points = [";".join(f"{x:g},{y:g}" for x, y in region) for region in corners]
        where, answer = random.choice(list(asked.items()))
        data = ["-"] * 3 + ["0,0;0,0", "-", *points, f"2,{steep},0", f"-0.5,{flat},1"]
        text = ["-"] * 17 + ["x", "y"]
        yield Question(3, f"Touch the region {where}.", str(answer), data=data, text=text, type=2)


def questions(random, culture):
    return [q for make in (crossings, values, lines, curves, circles, regions) for q in make(random)]

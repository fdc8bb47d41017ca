from question import Question, spread

PETS = ["cats", "dogs", "fish", "birds"]


def joined(values):
    return ",".join(map(str, values))


def columns(random):
    for level in (1, 2, 1, 2, 1):
        counts = spread(random, range(1, 13) if level == 1 else range(2, 13, 2), 4)
        pet = random.randrange(4)
        text = f"How many {PETS[pet]} are there?"
        yield Question(1, text, str(counts[pet]), data=[joined(counts), joined(PETS), level], text=[counts[pet]],
                       speech=[f"Find the {PETS[pet]}.", "Go from the top of that column to the numbers."])


def graphs(random):
    for hour in range(5):
        cars = spread(random, range(1, 10), 5)
        text = f"How many cars came at {8 + hour} o'clock?"
        yield Question(1, text, str(cars[hour]), data=[joined(cars)], text=[cars[hour]], type=2)


def shares(random):
    for _ in range(5):
        parts = random.choice([(40, 30, 20, 10), (50, 20, 20, 10), (30, 30, 30, 10)])
        parts = spread(random, parts, 4)
        pet = random.randrange(4)
        text = f"How many per cent of the pets are {PETS[pet]}?"
        start = sum(parts[:pet])
        ends = f"{start // 10},{(start + parts[pet]) // 10}"
        yield Question(2, text, str(parts[pet]), data=[joined(parts), joined(PETS), pet + 1, ends], text=[parts[pet]],
                       speech=["Find the part and see how long it is.", "Read where it begins and where it ends."])


def pies(random):
    for hidden in (0, 1, 2, 3, 1):
        angles = spread(random, (150, 100, 70, 40), 4)
        texts = ["?" if i == hidden else f"{angle}°" for i, angle in enumerate(angles)]
        text = f"What angle has the piece for {PETS[hidden]}?"
        data = [joined(angles), joined(PETS), joined(texts)]
        yield Question(2, text, str(angles[hidden]), data=data, text=[angles[hidden]], type=2)


def fractions(random):
    for parts in (3, 4, 5, 6, 8):
        filled = random.randrange(1, parts)
        yield Question(3, "How many parts are blue?", str(filled), data=[filled, parts], text=[filled])


def angles(random):
    for angle in spread(random, range(50, 100, 10), 5):
        first = random.choice((30, 40, 50))
        second = 180 - angle - first
        text = "The three angles make a straight line. How large is the yellow one?"
        yield Question(3, text, str(angle), data=[angle, f"{first},{second}"], text=[angle], type=2)


def questions(random, culture):
    made = [q for make in (columns, graphs, shares, pies, fractions, angles) for q in make(random)]
    for question in made:
        # The pages with support are read for every question.
        question.speech = question.speech or ["", ""]
    return made

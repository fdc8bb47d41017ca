from question import Question, spread


def texts(further):
    """Question texts by their number; those between stay empty."""
    return [further.get(number, "") for number in range(1, max(further) + 1)]


def shapes(random):
    for _ in range(10):
        names = ["triangle", "rectangle", "hexagon", *spread(random, ["pentagon", "square", "circle", "octagon"], 3)]
        random.shuffle(names)
        right = [str(names.index(name) + 1) for name in ("triangle", "rectangle", "hexagon")]
        labels = texts({21 + place: name for place, name in enumerate(names)})
        yield Question(1, "Name the shapes.", ";".join(right), questions=labels, type=2)


def triangles(random):
    for _ in range(10):
        left, top, right = spread(random, [(25, 115, 40), (30, 110, 40), (25, 105, 50), (30, 100, 50), (20, 115, 45)], 1)[0]
        angles = [left, top, right, *spread(random, [60, 75, 90, 120, 150], 3)]
        random.shuffle(angles)
        slots = [str(angles.index(angle) + 1) for angle in (left, top, right)]
        labels = {21 + place: f"{angle}°" for place, angle in enumerate(angles)}
        labels |= {6: "Kind of triangle:", 27: "Obtuse triangle", 28: "Right triangle"}
        text = f"The angle on the left is {left}°, the one on the right is {right}°. Label the triangle."
        yield Question(2, text, ";".join([*slots, "7"]), questions=texts(labels), type=9)


def games(random):
    chances = [(a, b, c) for a in range(2, 9) for b in range(2, 9) for c in range(2, 9) if b != c and a * b % 10]
    for first, after_win, after_loss in spread(random, chances, 10):
        boxes = [first, 10 - first, after_win, 10 - after_win, after_loss, 10 - after_loss]
        answer = ",".join(map(str, [*boxes, first * after_win / 100]))
        text = (f"Mia wins her first game with a chance of 0.{first}. After a win she wins again with 0.{after_win}, "
                f"after a loss with 0.{after_loss}. How likely is it that she wins both?")
        labels = texts({4: ",".join(f"0.{tenth}" for tenth in range(1, 10))})
        yield Question(3, text, answer, text=["wins", "loses"], questions=labels, answers=[answer])


def questions(random, culture):
    return [question for make in (shapes, triangles, games) for question in make(random)]

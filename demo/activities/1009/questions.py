from math import acos, cos, degrees, dist, radians, sin

from question import Question, spread


def kind(angle):
    return "acute" if angle < 90 else "right" if angle == 90 else "obtuse" if angle < 180 else "reflex"


def triangle(a, b):
    """Corners of a triangle with these angles at its base, as large as the page allows."""
    c = 180 - a - b
    # By the law of sines the height is base * sin(a) * sin(b) / sin(c).
    height = sin(radians(a)) * sin(radians(b)) / sin(radians(c))
    base = min(460, 300 / height)
    left, right = (400 - base / 2, 450), (400 + base / 2, 450)
    side = base * sin(radians(b)) / sin(radians(c))
    top = (left[0] + side * cos(radians(a)), left[1] - side * sin(radians(a)))
    opposite, next_to_it = dist(top, right), dist(left, top)
    measured = degrees(acos((base**2 + next_to_it**2 - opposite**2) / (2 * base * next_to_it)))
    assert abs(measured - a) < 1e-6
    return left, right, top


def inside(corner, corners):
    """Where a label of 80 x 40 stands: a little from the corner towards the middle."""
    middle = [sum(axis) / 3 for axis in zip(*corners)]
    length = dist(corner, middle)
    x, y = (at + (to - at) * 62 / length for at, to in zip(corner, middle))
    return x - 40, y - 20


def questions(random, culture):
    def about(level, text, answer, angle, *points, shown=("", "")):
        arm = (400 + 250 * cos(radians(angle)), 420 - 250 * sin(radians(angle)))
        numbers = [angle, *arm, *(value for point in points for value in point)]
        return Question(level, text, str(answer), data=[round(number) for number in numbers], text=list(shown))

    angles = [n for n in range(20, 340, 5) if min(abs(n - 90), abs(n - 180)) >= 15]
    first = [about(1, "What kind of angle is this?", kind(n), n) for n in [90, *spread(random, angles, 13)]]

    second = []
    for right in spread(random, range(25, 156), 12):
        text = "Both angles together make a straight line. How large is the other one?"
        second.append(about(2, text, right, right, shown=(f"{180 - right}°", "")))

    third = []
    for a, b in spread(random, [(a, b) for a in range(35, 90) for b in range(35, 90) if 40 <= 180 - a - b], 12):
        corners = triangle(a, b)
        places = [inside(corner, corners) for corner in corners]
        text = "How large is the third angle of the triangle?"
        third.append(about(3, text, 180 - a - b, 90, *corners, *places, shown=(f"{a}°", f"{b}°")))
    return first + second + third

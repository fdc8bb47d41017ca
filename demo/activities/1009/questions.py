from math import acos, cos, degrees, dist, radians, sin

from question import Question, spread


def kind(angle):
    return "acute" if angle < 90 else "right" if angle == 90 else "obtuse" if angle < 180 else "straight"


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


def within(angle, direction, corner=(400, 420)):
    """Where a label of 80 x 40 stands in an angle, on the line that halves it: the narrower, the farther out."""
    away = max(60, 32 / sin(radians(angle / 2)))
    return corner[0] + away * cos(radians(direction)) - 40, corner[1] - away * sin(radians(direction)) - 16


def questions(random, culture):
    def about(level, text, answer, angle, *points, shown=("", "")):
        arm = (400 + 250 * cos(radians(angle)), 420 - 250 * sin(radians(angle)))
        numbers = [angle, *arm, *(value for point in points for value in point)]
        return Question(level, text, str(answer), data=[round(number) for number in numbers], text=list(shown))

    # None that is hard to tell from a right or a straight one.
    angles = [n for n in range(20, 166, 5) if abs(n - 90) >= 15]
    first = [about(1, "What kind of angle is this?", kind(n), n) for n in spread(random, [90, 180, *angles[::2]], 14)]

    second = []
    for right in spread(random, range(25, 156), 12):
        text = "How large is the other angle on the straight line?"
        places = [within(180 - right, right + (180 - right) / 2), within(right, right / 2)]
        second.append(about(2, text, right, right, *places, shown=(f"{180 - right}°", "")))

    third = []
    for a, b in spread(random, [(a, b) for a in range(35, 90) for b in range(35, 90) if 40 <= 180 - a - b], 12):
        corners = triangle(a, b)
        c = 180 - a - b
        directions = (a / 2, 180 - b / 2, 180 + a + c / 2)
        places = [within(*place) for place in zip((a, b, c), directions, corners)]
        text = "How large is the third angle of the triangle?"
        third.append(about(3, text, c, 90, *corners, *places, shown=(f"{a}°", f"{b}°")))
    return first + second + third

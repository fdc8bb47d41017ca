from itertools import permutations

from question import Question, spread

CULTURES = ["en_AU", "de_DE"]

QUESTION = {
    "en_AU": "Drag each name to its shape.",
    "de_DE": "Ziehe jeden Namen zu seiner Form.",
}

# The shapes of each level, with the number of the picture.
SHAPES = {
    1: {
        1: ("circle", "Kreis"),
        2: ("square", "Quadrat"),
        3: ("triangle", "Dreieck"),
        4: ("rectangle", "Rechteck"),
        5: ("oval", "Ellipse"),
    },
    2: {
        6: ("pentagon", "Fünfeck"),
        7: ("hexagon", "Sechseck"),
        8: ("rhombus", "Raute"),
        9: ("trapezium", "Trapez"),
        10: ("parallelogram", "Parallelogramm"),
    },
    3: {
        11: ("cube", "Würfel"),
        12: ("cylinder", "Zylinder"),
        13: ("cone", "Kegel"),
        14: ("sphere", "Kugel"),
        15: ("pyramid", "Pyramide"),
    },
}


# A rhombus is a parallelogram too, and both have the parallel sides of a trapezium.
ALSO = {8: (9, 10), 10: (9,)}


def is_clear(pictures):
    *shown, left_over = pictures
    return all(left_over not in ALSO.get(picture, ()) for picture in shown)


def questions(random, culture):
    result = []
    for level, shapes in SHAPES.items():
        for pictures in spread(random, filter(is_clear, permutations(shapes, 4)), 12):
            names = [shapes[picture][CULTURES.index(culture)] for picture in pictures]
            english = [shapes[picture][0] for picture in pictures]
            # The fourth name fits nothing; the first level leaves it out.
            order = spread(random, range(3), 3) + [3] if level == 1 else spread(random, range(4), 4)
            result.append(
                Question(
                    level,
                    QUESTION[culture],
                    ";".join(names[:3]),
                    data=[*pictures[:3], *(names[i] for i in order)],
                    choices=names,
                    english=";".join(english[:3]),
                )
            )
    return result

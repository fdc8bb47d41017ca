"""What the questions.py of an activity is written with."""

from dataclasses import dataclass, field


@dataclass
class Question:
    """One question. Texts are plain, or markup that begins with "<"."""

    level: int
    question: str
    answer: str  # what is marked: several answers are joined by ";"
    data: list = field(default_factory=list)  # data[0], data[1]... of the activity file
    text: list = field(default_factory=list)  # text[0]...
    speech: list = field(default_factory=list)  # speech[0]...
    questions: list = field(default_factory=list)  # question[1]..., for widgets that read them
    type: int = 1
    choices: list = None  # what the student can choose from; checked to hold the answer
    english: str = None  # the answer in English, where it is another one
    answers: list = None  # the answers one by one, where they are not the answer's pieces


def spread(random, items, count):
    """So many different items in a shuffled order, the same ones every time."""
    return random.sample(list(items), count)


def formula(markup):
    """A large formula. Labels set the size of the whole to that of their text; the row inside keeps its own."""
    return f'<math mathsize="14"><mrow mathsize="19">{markup}</mrow></math>'


def row(text):
    """The MathML of a simple expression: letters are variables, "^2" is a square, blanks are ignored."""
    parts = []
    number = ""
    for sign in text.replace(" ", "") + " ":
        if sign.isdigit() or sign == ".":
            number += sign
            continue
        if number:
            parts.append(f"<mn>{number}</mn>")
            number = ""
        if sign.isalpha():
            parts.append(f"<mi>{sign}</mi>")
        elif sign == "²":
            parts.append(f"<msup>{parts.pop()}<mn>2</mn></msup>")
        elif sign != " ":
            parts.append(f"<mo>{sign}</mo>")
    return "<mrow>" + "".join(parts) + "</mrow>"


def fraction(above, below):
    return f"<mfrac><mn>{above}</mn><mn>{below}</mn></mfrac>"

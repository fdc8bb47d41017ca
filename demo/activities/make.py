#!/usr/bin/env python3
"""Makes the packages of the sample activities: make.py TARGET SVGMOVIE [ACTIVITY...]

Each folder NUMBER/ holds an activity: questions.py, and NUMBER.act with pictures/ or the web page html/. It
becomes NUMBER_1/ in the target, laid out as on a device. The same sources always give the same packages.
"""

import importlib.util
import json
import random
import shutil
import subprocess
import sys
import tempfile
import uuid
from pathlib import Path
from xml.sax.saxutils import escape

HERE = Path(__file__).resolve().parent
NAMES = uuid.UUID("5b0d5f0e-8c8e-4a55-9f0a-6a1f7d1f3a10")
QUESTIONS_A_LEVEL = 10

sys.path.insert(0, str(HERE))
sys.dont_write_bytecode = True


def load(activity):
    specification = importlib.util.spec_from_file_location(f"activity{activity.name}", activity / "questions.py")
    module = importlib.util.module_from_spec(specification)
    specification.loader.exec_module(module)
    return module


def check(activity, questions):
    """An activity must be playable at each level, and never ask the same thing twice."""
    for level in (1, 2, 3):
        count = sum(question.level == level for question in questions)
        assert count >= QUESTIONS_A_LEVEL, f"{activity.name}: only {count} questions at level {level}"
    seen = set()
    for question in questions:
        asked = (question.level, question.type, question.question, *map(str, question.data + question.text + question.questions))
        assert asked not in seen, f"{activity.name}: asked twice: {asked}"
        seen.add(asked)
        assert question.answer, f"{activity.name}: no answer: {asked}"
        if question.choices is not None:
            choices = [str(choice) for choice in question.choices]
            assert len(set(choices)) == len(choices), f"{activity.name}: a choice stands twice: {asked}"
            missing = [answer for answer in question.answer.split(";") if answer not in choices]
            assert not missing, f"{activity.name}: {missing} cannot be chosen: {asked}"


def xml(question, guid):
    def element(name, value):
        value = str(value)
        return f"    <{name}>{value if value.startswith('<') else escape(value)}</{name}>"

    answers = question.answers or question.answer.split(";")
    english = question.english or question.answer
    lines = [
        element("actGUID", guid),
        element("actDifficultyLevel", question.level),
        element("actQuestionType", question.type),
        *(element("actQuestionText", value) for value in [question.question, *question.questions]),
        *(element("actData", value) for value in question.data),
        *(element("actVisualText", value) for value in question.text),
        *(element("actVisualSpeech", value) for value in question.speech),
        element("actAnswerHashEnglish", english),
        element("actAnswerHashLocal", question.answer),
        *(element("actAnswerEnglish", value) for value in (english.split(";") if question.english else answers)),
        *(element("actAnswerLocal", value) for value in answers),
    ]
    return "\n".join(
        ['<?xml version="1.0" encoding="UTF-8"?>', "<Question>", "  <ActivityData>", *lines]
        + ["  </ActivityData>", "</Question>", ""]
    )


def write_culture(activity, package, module, culture):
    # Every culture draws the same numbers, so that a question is the same one everywhere.
    questions = module.questions(random.Random(int(activity.name)), culture)
    check(activity, questions)
    (package / culture).mkdir(parents=True)
    catalogue = ['<?xml version="1.0" encoding="UTF-8"?>', "<questions>"]
    for index, question in enumerate(questions):
        guid = uuid.uuid5(NAMES, f"{activity.name}/{index}").hex.upper()
        (package / culture / f"{guid}.QuestionXML.xml").write_text(xml(question, guid), encoding="utf-8")
        catalogue.append(f'  <question questionid="{guid}" level="{question.level}" type="{question.type}"/>')
    (package / f"{activity.name}.{culture}.Activity.xml").write_text(
        "\n".join([*catalogue, "</questions>", ""]), encoding="utf-8"
    )
    return {
        uuid.uuid5(NAMES, f"{activity.name}/{index}").hex.upper(): {
            "text": question.question,
            "answer": question.answer,
            "choices": [str(choice) for choice in question.choices or []],
        }
        for index, question in enumerate(questions)
    }


def write_page(activity, package, questions):
    """Pages cannot read other files, so their questions come as a script."""
    shutil.copytree(activity / "html", package / "html")
    (package / "html/js").mkdir(exist_ok=True)
    script = f"const questions = {json.dumps(questions, ensure_ascii=False, indent=1)};\n"
    (package / "html/js/questions.js").write_text(script, encoding="utf-8")


def make(activity, target, svgmovie):
    package = target / f"{activity.name}_1"
    shutil.rmtree(package, ignore_errors=True)
    package.mkdir(parents=True)
    module = load(activity)
    cultures = getattr(module, "CULTURES", ["en_AU"])
    questions = {culture: write_culture(activity, package, module, culture) for culture in cultures}
    if (activity / "html").is_dir():
        write_page(activity, package, questions)
        return
    shutil.copyfile(activity / f"{activity.name}.act", package / f"{activity.name}.act")
    # A package has its movie even where all is drawn by widgets.
    with tempfile.TemporaryDirectory() as nothing:
        pictures = activity / "pictures" if (activity / "pictures").is_dir() else nothing
        subprocess.run([svgmovie, pictures, package / "assets.swf"], check=True)


if __name__ == "__main__":
    destination, tool, *chosen = sys.argv[1:]
    shutil.copytree(HERE / "frameworks", destination, dirs_exist_ok=True)
    for source in sorted(HERE.glob("[0-9]*")):
        if not chosen or source.name in chosen:
            make(source, Path(destination), tool)

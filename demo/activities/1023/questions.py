import calendar
import datetime

from question import Question, spread


def marbles(random):
    pairs = [(jars * each, each) for jars in range(2, 7) for each in range(2, 7) if jars * each <= 12]
    for total, each in spread(random, pairs, 10):
        text = f"Each jar takes {each} marbles. How many jars do {total} marbles fill?"
        yield Question(1, text, str(total // each), data=[total, each], text=[total // each])


def dates(random):
    names = list(calendar.day_name)
    for month in spread(random, range(1, 13), 10):
        year = random.choice((2023, 2024, 2026))
        weekday = random.randrange(7)
        day = next(d for d in range(1, 8) if datetime.date(year, month, d).weekday() == weekday)
        text = f"Which date is the second {names[weekday]} of {calendar.month_name[month]}?"
        yield Question(2, text, str(day + 7), data=[f"{year}-{month:02}-01"], text=[day + 7])


def times(random):
    for hour, minute in spread(random, [(h, m) for h in range(1, 13) for m in range(5, 45, 5)], 10):
        later = hour % 12 + 1
        text = "Set the blue clock to one hour later."
        yield Question(3, text, f"{later}:{minute:02}", data=[hour, minute, later], text=[f"{later}:{minute:02}"])


def questions(random, culture):
    return [q for make in (marbles, dates, times) for q in make(random)]

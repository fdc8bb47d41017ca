from question import Question, spread

DAYS = ["Monday", "Tuesday", "Wednesday", "Thursday"]
FLAVOURS = ["vanilla", "chocolate", "strawberry"]


def questions(random, culture):
    def sold():
        """Four days of three flavours, of which no two days add up to the same."""
        while True:
            days = [[random.randint(4, 30) for _ in FLAVOURS] for _ in DAYS]
            if len({sum(day) for day in days}) == len(days):
                return days

    def about(level, text, answer, days, steps=("", "")):
        numbers = [number for day in days for number in day]
        solution = str(answer).replace(";", ": ")
        return Question(level, text, str(answer), data=numbers, text=[*steps, solution], speech=["Find the row.", "Add."])

    cells = [(day, flavour) for day in range(4) for flavour in range(3)]
    result = []
    for day, flavour in spread(random, cells, 12):
        days = sold()
        text = f"How many {FLAVOURS[flavour]} ice creams were sold on {DAYS[day]}?"
        result.append(about(1, text, days[day][flavour], days))

    for asked in range(12):
        days = sold()
        if asked % 2:
            day = asked // 2 % 4
            numbers, text = days[day], f"How many ice creams were sold on {DAYS[day]} altogether?"
        else:
            flavour = asked // 2 % 3
            numbers = [day[flavour] for day in days]
            text = f"How many {FLAVOURS[flavour]} ice creams were sold on the four days?"
        adding = " + ".join(map(str, numbers))
        result.append(about(2, text, sum(numbers), days, ("Which numbers belong to it?", adding)))

    for asked in range(12):
        days = sold()
        most = asked % 2 == 0
        day = (max if most else min)(range(4), key=lambda day: sum(days[day]))
        text = f"On which day were the {'most' if most else 'fewest'} ice creams sold, and how many?"
        result.append(about(3, text, f"{DAYS[day]};{sum(days[day])}", days))
    return result

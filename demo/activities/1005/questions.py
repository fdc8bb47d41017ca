from question import Question, spread

HOURS = "one two three four five six seven eight nine ten eleven twelve".split()
MINUTES = {5: "five", 10: "ten", 15: "a quarter", 20: "twenty", 25: "twenty-five"}


def words(hour, minute):
    """As people say it: twenty to nine."""
    if minute == 30:
        return f"half past {HOURS[hour - 1]}"
    if minute < 30:
        return f"{MINUTES[minute]} past {HOURS[hour - 1]}"
    return f"{MINUTES[60 - minute]} to {HOURS[hour % 12]}"


def questions(random, culture):
    def about(level, text, hour, minute, answer):
        hints = ["Write two digits into each box."]
        return Question(level, text, answer, data=[hour, minute], text=[f"{hour}:{minute:02}"], speech=hints)

    def times(minutes):
        return spread(random, [(hour, minute) for hour in range(1, 13) for minute in minutes], 12)

    # The hour that the student sets is the number that the hand has passed. From 5 to 40 minutes past, a hand that
    # stands a few degrees beside its place still tells the same hour.
    assert words(8, 40) == "twenty to nine" and words(12, 35) == "twenty-five to one"
    return (
        [about(1, "What time is it?", *time, "%d;%02d" % time) for time in times((0, 15, 30, 45))]
        + [about(2, "What time is it?", *time, "%d;%02d" % time) for time in times((5, 10, 20, 25, 35, 40, 50, 55))]
        + [about(3, f"Set the clock to {words(*time)}.", *time, "%d:%02d" % time) for time in times(range(5, 45, 5))]
    )

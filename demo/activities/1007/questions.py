from question import Question, spread


def dollars(cents):
    return f"{cents // 100}.{cents % 100:02}"


def questions(random, culture):
    def about(level, text, answer, cents, paid=500):
        return Question(level, text, str(answer), data=[cents], text=[f"${dollars(cents)}", f"${dollars(paid)}"])

    def pay(level, cents):
        return about(level, "Tap the coins that you pay with.", cents, cents)

    def change(cents, paid):
        answer = dollars(paid - cents)
        assert round(float(answer) * 100) + cents == paid
        return about(3, "How much change do you get?", answer, cents, paid)

    prices = [(cents, paid) for paid in (500, 1000, 2000) for cents in range(paid // 2 + 5, paid - 20, 5)]
    return (
        [pay(1, cents) for cents in spread(random, range(15, 100, 5), 12)]
        + [pay(2, cents) for cents in spread(random, range(105, 600, 5), 12)]
        + [change(*price) for price in spread(random, prices, 12)]
    )

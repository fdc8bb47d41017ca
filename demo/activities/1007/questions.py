from question import Question, spread


def dollars(cents):
    return f"{cents // 100}.{cents % 100:02}"


def coins(cents):
    """The fewest coins that make the amount."""
    used = []
    for coin in (200, 100, 50, 20, 10, 5):
        used += [f"${coin // 100}" if coin >= 100 else f"{coin}c"] * (cents // coin)
        cents %= coin
    return " + ".join(used)


def questions(random, culture):
    def about(level, text, answer, cents, shown):
        return Question(level, text, str(answer), data=[cents], text=[f"${dollars(cents)}", shown])

    def pay(level, cents):
        return about(level, "Tap the coins that you pay with. Tap the purse to empty it.", cents, cents, coins(cents))

    def change(cents, paid):
        answer = dollars(paid - cents)
        assert round(float(answer) * 100) + cents == paid
        return about(3, "How much change do you get?", answer, cents, f"${dollars(paid)}")

    prices = [(cents, paid) for paid in (500, 1000, 2000) for cents in range(paid // 2 + 5, paid - 20, 5)]
    return (
        [pay(1, cents) for cents in spread(random, range(15, 100, 5), 12)]
        + [pay(2, cents) for cents in spread(random, range(105, 600, 5), 12)]
        + [change(*price) for price in spread(random, prices, 12)]
    )

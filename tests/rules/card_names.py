"""Cards written as on the table: "♥A ♠10 BJ"."""


def card(name):
    return (name, name) if name in ("BJ", "RJ") else (name[1:], name[0])


def cards(names):
    return [card(name) for name in names.split()]


def pairs(names):
    """Both copies of each card."""
    return [c for c in cards(names) for _ in range(2)]

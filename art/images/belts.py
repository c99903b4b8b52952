"""The 13 title belts: six coloured ones, six black ones for the masters, and the golden one."""
import brush as b
import emblems

WIDTH, HEIGHT = 480, 232

# cloth and the sign on the clasp
BELTS = (
    ("#f4efe2", "club"), ("#f0c23c", "diamond"), ("#e8822e", "heart"), ("#3f9a5a", "spade"),
    ("#2f74b5", "star"), ("#7a4aa0", "cap"),
    ("#27323a", "I"), ("#27323a", "II"), ("#27323a", "III"), ("#27323a", "IV"), ("#27323a", "V"), ("#27323a", "VI"),
    ("#c81e2b", "crown"),
)


def band(ctx, cloth, trim):
    """The belt as it lies around the waist, with two tails below the clasp."""
    for side in (-1, 1):
        with b.placed(ctx, 240 + side * 26, 128, 1, -side * 30):
            b.polygon(ctx, [(-24, 0), (24, 0), (24, 98), (-24, 98)])
            b.paint(ctx, b.mix(cloth, b.INK, 0.16), b.INK, 5)
            ctx.rectangle(-24, 76, 48, 12)
            b.paint(ctx, trim, b.INK, 2.5)

    def strip(top, low):
        ctx.move_to(10, 62 + top)
        ctx.curve_to(140, 100 + top, 340, 100 + top, 470, 62 + top)
        ctx.line_to(470, 62 + low)
        ctx.curve_to(340, 100 + low, 140, 100 + low, 10, 62 + low)
        ctx.close_path()
    strip(0, 66)
    b.paint(ctx, b.gradient(62, 160, b.mix(cloth, b.IVORY, 0.22), cloth, b.mix(cloth, b.INK, 0.14)), b.INK, 5)
    for top, low in ((9, 15), (51, 57)):
        strip(top, low)
        b.paint(ctx, trim)


def sign(ctx, name, x, y):
    if name in b.SUITS:
        b.suit(ctx, name, x, y, 90)
        b.paint(ctx, b.SUIT_COLOR[name])
    elif name == "star":
        emblems.gold_star(ctx, x, y + 2, 58, 3)
    elif name == "cap":
        with b.placed(ctx, x, y, 50):
            b.jester(ctx, b.RED, "#f0a92e", b.INK, 3)
    elif name == "crown":
        emblems.crown(ctx, x, y, 96)
    else:
        b.lettering(ctx, name, "C059", x, y, 70, 94)
        b.paint(ctx, "#7a1420")


def belt(level):
    """Level 1 to 13."""
    cloth, name = BELTS[level - 1]
    surface, ctx = b.canvas(WIDTH, HEIGHT)
    grand, master = level == 13, 7 <= level <= 12
    trim = b.GOLD_LIGHT if grand else b.GOLD if master else b.mix(cloth, b.INK, 0.45)
    band(ctx, cloth, trim)
    if master or grand:
        for side in (-1, 1):
            for step in range(3 if grand else (level - 5) // 2):
                x = 240 + side * (116 + 38 * step)
                y = 94 + 28 * (1 - (abs(x - 240) / 230) ** 2)
                emblems.gold_star(ctx, x, y, 17, 2)
    if grand:
        b.rays(ctx, 240, 112, 108, 16, -5.6)
        b.paint(ctx, b.GOLD, b.INK, 3)
    plate = b.IVORY if not grand else "#7a1420"
    rim = b.GOLD if level > 3 else "#b9c0c0"
    emblems.clasp(ctx, 240, 112, 92, plate, rim)
    sign(ctx, name, 240, 112)
    return surface

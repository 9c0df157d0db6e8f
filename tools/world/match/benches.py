"""Where the batting side waits."""
from world.colours import TRUNK
from world.match.layout import BENCH_GAP, SEAT, ground
from world.model import Model
from world.scene import shown, thing


def make_bench():
    bench = Model().block((0, 0.3, -0.05), (4.3, 0.12, 0.62), "#E8B36B", 0.04)
    bench.block((0, 0.72, -0.45), (4.3, 0.5, 0.1), "#E8B36B", 0.04)
    for x in (-1.9, 0, 1.9):
        bench.part("Cube", (x, 0.36, -0.4), (0.16, 0.72, 0.16), TRUNK)
        bench.part("Cube", (x, 0.13, 0.1), (0.16, 0.26, 0.16), TRUNK)
    bench.save("match/bench")


def line_up(name, side):
    """The next batter beside the plate, the others on two benches that show their faces. The seats that they leave
    are for those who are out."""
    turn = -side * 138
    first, along, behind = (side * 4.5, -3.2), (side * 0.743, -0.669), (side * 0.669, 0.743)

    def place(seat, row):
        return tuple(start + SEAT * seat * next_seat + BENCH_GAP * row * next_row
                     for start, next_seat, next_row in zip(first, along, behind))

    # Down the first bench and back up on the second, which stands half a seat aside.
    seats = [place(seat, 0) for seat in range(4)] + [place(3.4 - seat, 1) for seat in range(4)]
    return thing(name, (side * 5.4, 0, -5), turn=(0, turn, 0), components=[dict(
        type="BattingLineUp", numSpaces=9, spacing=SEAT, path=f"#Field/{name}Path", onDeckArea=f"#Field/{name}Deck",
        outPos=f"#Field/{name}Bench", animName="Sitting", deckAnim="Bat_Idle01")]), [
        thing(f"{name}Path", components=[dict(
            type="SplinePath", waypoints=[dict(position=ground(seats[index])) for index in (0, 3, 4, 7)])]),
        thing(f"{name}Deck", (side * 3.5, 0, -6.2)),
        thing(f"{name}Bench", children=[
            thing(f"Seat{index + 1}", ground(seat)) for index, seat in enumerate(seats[:-4:-1])] + [
            thing(f"Look{row + 1}", ground(place(1.5 + 0.4 * row, row)), components=[shown("world/match/bench")],
                  turn=(0, turn, 0))
            for row in range(2)])]

"""Pieces of maps on a half-metre grid, in families that go together.

Every piece stands on z = 0 with the middle of its foot at the origin and looks along +Y. `made_of` takes it into the kit and says what it
is. `Piece.block` and `Piece.ramp` add the simple shapes that bodies and shots meet; they go into the piece's template.
Cover is 1.1 m or full height, steps are 0.25 m, doors 2.2 m, a storey 3 m.
"""

# Each takes its pieces into the kit.
import bank, cover, drafting, farm, forest, hideout, houses, nature, storeys, street, subway, tower, toys, vehicles, walls
from piece import PIECES, Piece


def shaped(name, theme=None):
    """The piece as its function shapes it, not finished yet."""
    if name not in PIECES:
        raise ValueError(f"there is no piece {name}: made_of above its function takes it into the kit")
    made = PIECES[name]
    piece = Piece(name, theme, made.grows)
    made.shape(piece)
    if piece.colliders and not made.surface:
        raise ValueError(f"{name} has colliders, so it needs a surface: made_of(\"Stone\")")
    return piece

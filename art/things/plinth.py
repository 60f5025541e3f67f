"""What a case lands on: the house's hexagon, with light in its seam."""

import math

from mathutils import Matrix

from piece import UP

# A prism is drawn standing; this lays it down.
LYING = Matrix.Rotation(math.pi / 2, 4, "Y")
# The field towards the viewer.
BRIGHT = 3


def plinth(m, v):
    """Its top lies at the height 0, so that a case stands on it as on the ground."""
    body, top = m.node("Body"), 0.0
    flat = dict(sides=6, place=UP, flat=True)
    body.lathe("Dark", [(top - 0.30, 0), (top - 0.30, 0.86), (top - 0.15, 0.98), (top - 0.115, 0.98), (top - 0.115, 0)], bevel=0.008, **flat)
    body.lathe("Glow", [(top - 0.118, 0), (top - 0.118, 0.93), (top - 0.085, 0.93), (top - 0.085, 0)], **flat)
    body.lathe("Body", [(top - 0.088, 0), (top - 0.088, 0.965), (top - 0.020, 0.92), (top - 0.020, 0)], bevel=0.010, **flat)
    body.lathe("Trim", [(top - 0.022, 0), (top - 0.022, 0.70), (top, 0.68), (top, 0)], bevel=0.006, **flat)
    # Six fields around the place of the case, one of them bright.
    for i in range(6):
        outline = [(far, side * far * 0.5) for far, side in ((0.640, -1), (0.640, 1), (0.775, 1), (0.775, -1))]
        place = Matrix.Translation((0, 0, top - 0.018)) @ Matrix.Rotation(i * math.pi / 3, 4, "Z") @ LYING
        body.prism("Accent" if i == BRIGHT else "Trim", outline, 0.004, bevel=0.002, place=place)

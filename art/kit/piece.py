"""What every piece of the kit is made with: its colours, its shape and the simple boxes that bodies and shots meet."""

import math
import random
from typing import Callable, NamedTuple

import bmesh
from mathutils import Matrix, Vector

import shapes

# Two main colours, sand and teal; the rest stays quiet beside them.
MATTE = dict(into="Matte", rough=0.85)
PALETTE = {name: dict(MATTE, colour=colour) for name, colour in dict(
    Plaster="#E6CB97", Rose="#DDA07C", Chalk="#F0E4CE", Ochre="#DDAE63", Plinth="#B5966A", Trim="#F3E5C6", Brick="#C99A63", Paving="#EAD9B4", Ground="#BFA273", Grass="#8FA35A",
    Teal="#2E8C88", TealDark="#1F6468", TealLight="#56B3A8", Wood="#A8713F", WoodDark="#74492B", Plank="#C9A982", Rope="#D8BE8C", Iron="#46505F",
    Rubber="#2B323D", Leaf="#6C9A4C", LeafDark="#4C7A45", Rock="#9C9384", Amber="#FFB52E", Cloth="#F2E8D2", Night="#24394A", Pane="#24394A", Pumpkin="#E07A2C", Note="#7FA98A", Needle="#4F8768", NeedleDark="#376B57", Bark="#7A5B48", Moss="#7C9A4E", Tile="#E8ECEA",
).items()}
PALETTE.update({name: dict(MATTE, colour=colour) for name, colour in dict(
    Paper="#2E66BE", Face="#E9F1FF", Line="#2B5FB4", Accent="#FFB52E", AccentDark="#B4761A", Ink="#1B2C4C", Shaving="#E8C08A", Rubbery="#F3EEE6", Desk="#8A5A3A", DeskDark="#7A4D31", Grid="#5C8CD6", Drawn="#F4F8FF",
).items()})
PALETTE["Water"] = dict(into="Wet", colour="#6FB7BE", rough=0.18)
PALETTE["Steel"] = dict(colour="#8E99AA", metal=0.5, rough=0.4)
PALETTE["Neon"] = dict(colour="#EAF6FF", rough=0.5, glow=0.9)
PALETTE["Sunbeam"] = dict(colour="#FFE2A8", rough=1.0, glow=0.8, alpha=0.045)
PALETTE["Daylight"] = dict(colour="#DCEBF5", rough=1.0, glow=0.42)
PALETTE["Hearth"] = dict(colour="#FFA548", rough=1.0, glow=0.55)
PALETTE["Dial"] = dict(colour="#FFF3CF", rough=0.5, glow=0.75)
PALETTE["Screen"] = dict(colour="#7FE0FF", rough=0.5, glow=0.7)
PALETTE["Fire"] = dict(colour="#FF8A2E", rough=0.5, glow=0.9)
PALETTE["Gold"] = dict(colour="#F2B236", metal=0.55, rough=0.32)
PALETTE["Cloud"] = dict(colour="#FFFFFF", rough=1.0, glow=0.06)
PALETTE["Star"] = dict(colour="#DDE8FF", rough=1.0, glow=1.6)
PALETTE["Lamp"] = dict(colour="#FFD98A", rough=0.4, glow=0.9)
# Bright enough to look lit where the options draw no glow around it.
PALETTE["Bulb"] = dict(colour="#FFA23A", rough=0.6, glow=2.6)

# Maps have colours of their own: "Kit/Farm/Crate" is the crate in those of the farm. Teal stands for a map's first colour.
THEMES = dict(
    Farm=dict(Teal="#94483E", TealDark="#6E322B", TealLight="#BE6E58", Plaster="#EBD9B4", Ochre="#DD9C3C", Rose="#D98E62", Plinth="#A8875C", Ground="#A98453", Paving="#E2C88E",
              Grass="#A9A648", Leaf="#8FA042", LeafDark="#66803A", Rope="#EBB95C", Rock="#A79A80"),
    Forest=dict(Teal="#DB6F2A", TealDark="#A44C1E", TealLight="#EE9A55", Ground="#66744C", Paving="#CBB88C", Grass="#7E9150", Leaf="#E08A33", LeafDark="#C96A2A", Rock="#8C9795", Plinth="#9AA08E",
                Wood="#A5734A", WoodDark="#6E4A35", Rope="#DDBD85", Moss="#5F7A3C"),
    Subwaystation=dict(Teal="#FFC22E", TealDark="#3B4656", TealLight="#8FA3B5", Plaster="#B9C4CC", Tile="#C3CFD6", Plinth="#566274", Trim="#D5DEE4", Ground="#4B4F58", Paving="#A9B5BF", Ink="#1E2632", Brick="#8C99A5",
                       Wood="#7F8A96", WoodDark="#4A525E", Amber="#FF8B2E", Cloth="#EEF3F5", Chalk="#D5DEE4", Rope="#98A4AE"),
    Bank=dict(Teal="#5A4396", TealDark="#3E2E6E", TealLight="#8C74C4", Plaster="#E3D8E6", Rose="#C9A6C4", Chalk="#EDE6EE", Ochre="#B99AC8", Plinth="#9C8CB0", Trim="#F6EFF2", Brick="#C4AECB",
              Paving="#DCD0DF", Ground="#8E80A4", Grass="#7FA07C", Leaf="#5FA872", LeafDark="#3F7F68", Rock="#8F96AC", Amber="#F5B53A", Pane="#FFD98F", Wood="#9A6A58", WoodDark="#684454"),
    Night=dict(Cloud="#33457A"),
    BlueprintA=dict(),
    BlueprintB=dict(Paper="#EFE6D6", Grid="#E2C4AC", Drawn="#D8452E", Face="#D9A566", Line="#FBF1DE", Accent="#DB4A30", AccentDark="#9C2F20", Ink="#3A2A2A", Shaving="#F0CF9C", Rubbery="#F6E3DA",
                    Desk="#5D6B78", DeskDark="#4B5763"),
    BlueprintD=dict(Paper="#2C6B57", Grid="#5E9A80", Drawn="#E9F4C9", Face="#EEF0E4", Line="#24483D", Accent="#F6C62E", AccentDark="#A88318", Ink="#1E2E2A", Shaving="#E8C08A", Rubbery="#EDEFE8",
                    Desk="#CDB697", DeskDark="#A99274"),
)

# Wind moves the leaves of what grows in the open, so many metres a metre above the ground; pots and hedges stand still.
LEAVES, WIND = {"Leaf", "LeafDark", "Needle", "NeedleDark"}, 0.055

# All pieces by their names. Each joins where its shape is written, by `made_of`.
PIECES = {}

# Turns a drawing of (across, up) into a wall that is thick along Y.
FACE = Matrix.Rotation(math.radians(-90), 4, "Z")
UP = Matrix.Rotation(math.radians(90), 4, "X")


class Made(NamedTuple):
    shape: Callable
    surface: str | None
    lifted: bool
    grows: bool
    room: float | None


def made_of(surface=None, *, lifted=False, grows=False, room=None):
    """Takes shapes into the kit. Above a function it names the piece after it: `wall_door` makes WallDoor; a shape in several sizes
    is told their names: `made_of("Stone")(Wall2=wall(2.0), Wall4=wall(4.0))`.

    `surface` is what shots and steps on it sound like, and only what has no colliders goes without. `lifted` pieces hang or lie above the
    ground, which then doesn't darken their foot. What `grows` in the open moves its leaves in the wind. What has rooms inside is darkened
    from `room` metres away: deep corners, and light around the doors."""
    def join(shape=None, **named):
        if shape:
            named["".join(word.capitalize() for word in shape.__name__.split("_"))] = shape
        for name, each in named.items():
            if name in PIECES:
                raise ValueError(f"there is a piece {name} already")
            PIECES[name] = Made(each, surface, lifted, grows, room)
        return shape
    return join


class Piece(shapes.Model):
    def __init__(self, name, theme=None, grows=False):
        colours = THEMES.get(theme, {})
        super().__init__({key: dict(entry, colour=colours.get(key, entry["colour"]), wind=WIND * (grows and key in LEAVES)) for key, entry in PALETTE.items()})
        self.name, self.colliders, self.chance = name, [], random.Random(name)

    @property
    def body(self):
        return self.node(self.name)

    def block(self, centre, size, turn=0.0, tilt=0.0, is_walked=False):
        """
        `turn` about the upright axis, `tilt` about the one across, in degrees. What `is_walked` through stops only bullets, and none that begin
        in it.
        """
        self.colliders.append((centre, size, turn, tilt, is_walked))

    def post(self, radius, height, centre=(0, 0)):
        """Something round and upright, as eight sides."""
        for turn in range(4):
            self.block((*centre, height / 2), (2 * radius, 2 * radius * math.tan(math.pi / 8), height), turn=turn * 45)

    def ramp(self, start, end, width, thick=0.25, is_walked=False):
        """A slope along Y between two (y, z) points of its upper side."""
        a, b = Vector(start), Vector(end)
        along = b - a
        down = Vector((along.y, -along.x)).normalized() * thick / 2
        middle = (a + b) / 2 + (down if down.y < 0 else -down)
        self.block((0, middle.x, middle.y), (width, along.length, thick), tilt=math.degrees(math.atan2(along.y, along.x)), is_walked=is_walked)

    def course(self, mat, centre, size, bevel=0.03, joins=(-1, 1)):
        """A bevelled bar along X whose neighbour goes on where it ends: at -X, at +X or at both, no joint shows."""
        part = bmesh.new()
        bmesh.ops.create_cube(part, size=1)
        low, high = (size[0] / 2 + 4 * bevel * (side in joins) for side in (-1, 1))
        part.transform(Matrix.Translation((centre[0] + (high - low) / 2, *centre[1:])) @ Matrix.Diagonal((low + high, *size[1:], 1)))
        bmesh.ops.bevel(part, geom=part.edges[:], offset=bevel, offset_type="OFFSET", segments=1, profile=0.5, affect="EDGES")
        for side in joins:
            cut = bmesh.ops.bisect_plane(part, geom=part.verts[:] + part.edges[:] + part.faces[:], plane_co=(centre[0] + side * size[0] / 2, 0, 0), plane_no=(side, 0, 0), clear_outer=True)
            bmesh.ops.contextual_create(part, geom=[e for e in cut["geom_cut"] if isinstance(e, bmesh.types.BMEdge)])
        self.body.solid(mat, part)

    def face(self, mat, outline, half, y=0.0, **more):
        """A front view (across, up), thick along Y around `y`."""
        self.body.prism(mat, [(-u, v) for u, v in outline], half, place=Matrix.Translation((0, y, 0)) @ FACE, **more)


def sky_in_glass(p, mat, wide, high, place):
    """Slanting bands of light across a dark pane, or it would be a hole. `place` turns it from looking along +Y. Lit windows mirror nothing."""
    if sum(shapes.srgb(p.palette[mat]["colour"])[:3]) > 1:
        return
    for low, top, shade in ((0.3, 1.0, 2.4), (1.2, 1.45, 2.0)):
        band = bmesh.new()
        band.faces.new([band.verts.new((x * wide / 2, 0, z * high / 2)) for x, z in ((1, low - 1), (low - 1, 1), (top - 1, 1), (1, top - 1))])
        p.body.solid(mat, band, shade=shade, place=place, sheet=True)


def shutter(p, x, y, low, high, width):
    p.body.box("TealDark", (x, y, (low + high) / 2), (width, 0.05, high - low), bevel=0)
    count = 3
    for i in range(count):
        z = low + (i + 0.5) * (high - low) / count
        reach = (high - low) / count * 0.42
        p.body.prism("Teal", [(y, z - reach), (y + 0.055, z - reach * 0.8), (y + 0.03, z + reach), (y, z + reach)], width / 2 - 0.04, bevel=0, x=x)


def bush(p, centre, size, step=0.6):
    """A clipped hedge: dark inside, leaves all over it."""
    mesh = bmesh.new()
    bmesh.ops.create_cube(mesh, size=1)
    bmesh.ops.scale(mesh, vec=size, verts=mesh.verts)
    bmesh.ops.bevel(mesh, geom=[e for e in mesh.edges if max(v.co.z for v in e.verts) > 0], offset=0.09, segments=2, profile=0.5, affect="EDGES")
    for axis in range(3):
        for i in range(1, max(1, round(size[axis] / step))):
            plane, normal = [0, 0, 0], [0, 0, 0]
            plane[axis], normal[axis] = (i * step / size[axis] - 0.5) * size[axis], 1
            bmesh.ops.bisect_plane(mesh, geom=mesh.verts[:] + mesh.edges[:] + mesh.faces[:], plane_co=plane, plane_no=normal)
    for v in mesh.verts:
        v.co += Vector([p.chance.uniform(-0.02, 0.02) for _ in range(3)])
    bmesh.ops.triangulate(mesh, faces=mesh.faces[:])
    leaves(p, mesh, Matrix.Translation(centre))
    low = -size[2] / 2
    p.body.solid("LeafDark", mesh, shade=lambda at: 0.80 + 0.22 * (at.z - low) / size[2], place=Matrix.Translation(centre), flat=True)


def leaves(p, mesh, place, each=34, long=0.26):
    """Lays leaves over a body, so many a square metre. They hang a little and catch the light one by one."""
    mesh.normal_update()
    low, high = min(v.co.z for v in mesh.verts), max(v.co.z for v in mesh.verts)
    for mat, share in (("Leaf", 0.7), ("LeafDark", 0.3)):
        grown = bmesh.new()
        for face in mesh.faces:
            if face.normal.z < -0.5:
                continue
            a, b, c = (v.co for v in face.verts)
            count = face.calc_area() * each * share
            for _ in range(int(count) + (p.chance.random() < count % 1)):
                u, v = sorted((p.chance.random(), p.chance.random()))
                out = face.normal
                along = (Vector([p.chance.uniform(-1, 1) for _ in range(3)]) + Vector((0, 0, -0.5))).cross(out).cross(out).normalized() * -1
                rise = p.chance.uniform(0.15, 0.6)
                size = long * p.chance.uniform(0.75, 1.2)
                way = (along * (1 - rise) + out * rise).normalized()
                side = way.cross(out).normalized() * size * 0.34
                root = a * u + b * (v - u) + c * (1 - v) - way * size * 0.35 + out * 0.015
                ring = [root, root + way * size * 0.5 + side, root + way * size, root + way * size * 0.5 - side]
                if (ring[1] - ring[0]).cross(ring[2] - ring[0]).dot(out) < 0:
                    ring.reverse()
                grown.faces.new([grown.verts.new(v) for v in ring])
        p.body.solid(mat, grown, shade=lambda at: p.chance.uniform(0.86, 1.08) * (0.78 + 0.27 * (at.z - low) / (high - low)), place=place, flat=True, sheet=True)


def lump(p, mat, centre, radius, squash=1.0, detail=2, rough=0.16, shade=1.0):
    """A faceted lump."""
    mesh = bmesh.new()
    bmesh.ops.create_icosphere(mesh, subdivisions=detail, radius=1)
    for v in mesh.verts:
        v.co *= radius * (1 + p.chance.uniform(-rough, rough))
        v.co.z *= squash
    p.body.solid(mat, mesh, place=Matrix.Translation(centre), shade=shade, flat=True)


def crag(p, mat, centre, radius, squash=1.0, moss=None, shade=1.0):
    """A stone as frost leaves it: split along a few planes. What looks up wears `moss`."""
    mesh = bmesh.new()
    bmesh.ops.create_icosphere(mesh, subdivisions=3 if radius > 0.7 else 2, radius=1)
    for _ in range(15):
        away = Vector([p.chance.gauss(0, 1) for _ in range(3)]).normalized()
        depth = p.chance.uniform(0.70, 0.90)
        for v in mesh.verts:
            over = v.co.dot(away) - depth
            if over > 0:
                v.co -= away * over
    bmesh.ops.dissolve_limit(mesh, angle_limit=math.radians(6), verts=mesh.verts, edges=mesh.edges)
    bmesh.ops.triangulate(mesh, faces=mesh.faces)
    for v in mesh.verts:
        v.co = Vector((v.co.x * radius, v.co.y * radius, v.co.z * radius * squash))
    mesh.normal_update()
    place = Matrix.Translation(centre)
    if moss:
        grown = mesh.copy()
        grown.normal_update()
        for part, keeps in ((grown, True), (mesh, False)):
            bmesh.ops.delete(part, geom=[f for f in part.faces if (f.normal.z > 0.72) != keeps], context="FACES")
        p.body.solid(moss, grown, place=place, shade=shade, flat=True, sheet=True)
    # What lies in the ground is never seen.
    bmesh.ops.delete(mesh, geom=[f for f in mesh.faces if max(v.co.z for v in f.verts) + centre[2] < -0.05], context="FACES")
    tones = random.Random(p.name)
    dark, light = cracks(mesh, tones)
    p.body.solid(mat, mesh, place=place, shade=lambda at: shade * tones.uniform(0.92, 1.05), flat=True, sheet=True)
    p.body.solid(mat, dark, place=place, shade=0.66 * shade, flat=True, sheet=True)
    p.body.solid(mat, light, place=place, shade=1.22 * shade, flat=True, sheet=True)


def cracks(stone, chance, wide=1.0):
    """Cracks in the facets of a stone, which would be empty from near, and their lower edges, which catch the light."""
    dark, light = bmesh.new(), bmesh.new()
    for face in stone.faces:
        if face.calc_area() < 0.04 or face.normal.z < -0.3 or chance.random() > 0.42:
            continue
        corner, left, right = chance.sample([v.co for v in face.verts], 3)
        root, tip = corner.lerp(left, chance.uniform(0.45, 0.95)), corner.lerp(right, chance.uniform(0.45, 0.95))
        bend = root.lerp(tip, chance.uniform(0.3, 0.6)).lerp(face.calc_center_median(), chance.uniform(0.2, 0.5))
        side = face.normal.cross(tip - root).normalized() * chance.uniform(0.006, 0.012) * wide
        side *= -1 if side.z > 0 else 1
        for part, near, far in ((dark, -1, 1), (light, 1, 1.8)):
            ring = [part.verts.new(v + face.normal * 0.004) for v in (root, bend + side * near, tip, bend + side * far)]
            part.faces.new(ring if face.normal.dot((tip - root).cross(side)) > 0 else ring[::-1])
    return dark, light


def joints(p, mat, y, left, right, low, high, wide=0.5, tall=0.5, bond=0.0):
    """Tiles or blocks on the face of a wall along X: some a little darker, and the lines between them. `bond` shifts every second row."""
    side, lines, dark = (1 if y >= 0 else -1), bmesh.new(), bmesh.new()

    def add(mesh, x0, z0, x1, z1, lift):
        x0, x1, z0, z1 = max(x0, left), min(x1, right), max(z0, low), min(z1, high)
        if x1 - x0 > 0.005 and z1 - z0 > 0.005:
            ring = [mesh.verts.new((x, y + side * lift, z)) for x, z in ((x0, z0), (x1, z0), (x1, z1), (x0, z1))]
            mesh.faces.new(ring if side < 0 else ring[::-1])

    for row in range(math.floor(low / tall), math.ceil(high / tall)):
        add(lines, left, row * tall - 0.011, right, row * tall + 0.011, 0.006)
        for column in range(math.floor(left / wide) - 1, math.ceil(right / wide) + 1):
            x = column * wide + bond * (row % 2)
            # Across rows in line, one long joint does.
            if bond or row == math.floor(low / tall):
                add(lines, x - 0.011, row * tall if bond else low, x + 0.011, row * tall + tall if bond else high, 0.006)
            if p.chance.random() < 0.22:
                add(dark, x, row * tall, x + wide, row * tall + tall, 0.003)
    p.body.solid(mat, lines, shade=0.66 if not bond else 0.8, sheet=True)
    p.body.solid(mat, dark, shade=0.91, sheet=True)

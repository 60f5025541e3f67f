"""Paints clothes and writes their materials: blender -b --python art/people/fabrics.py -- [names]

A row names the regions of `cloth.py` that it colours; "Rest" colours all others.
"""
import os
import struct
import sys
import zlib

here = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, here)
sys.dont_write_bytecode = True

import numpy as np  # noqa: E402
import cloth  # noqa: E402
from patterns import (as_pattern, badge, combs, down, facets, fade, plaid, rings, slanted, spots, stripes, where)  # noqa: E402

CONTENT = os.path.join(here, '..', '..', 'content')


def top(main, accent, trim='#E0A63A', **more):
    """A shirt of one cloth with accents."""
    return {'Trunk': main, 'Sleeve': main, 'Hood': main, 'Collar': main, 'Vest': accent, 'Pouches': accent, 'Belt': accent, 'Cuffs': accent,
            'Strap': accent, 'Bands': trim, 'Cords': trim, **more}


def legs(main, accent, **more):
    return {'Leg': main, 'Pocket': main, 'Rest': accent, **more}


def zipped(ground, tape, teeth):
    return down(teeth, down(tape, ground, (0, 0.011)), (0, 0.0035))


NAVY, INK, SAND, CREAM, AMBER = '#33476F', '#1B2538', '#C2A676', '#EFE6D2', '#F2A52B'
FERN = ('#5E7D46', '#3D5637', '#8FA05B', '#2C3B2C')
ICE = ('#DCE6EE', '#A9BFD0', '#F7FAFC', '#6F8CA3')

SHIRTS = {
    'NavyShirt': top(NAVY, INK),
    'BrickShirt': top('#B8503A', '#4A2A24', '#E8C27A'),
    'MossShirt': top('#6E8A4A', '#39452A', '#D9B24C'),
    'FernShirt': top(facets(FERN, 0.085), '#4B4636', '#C9B98A', Pouches='#5B5540', Collar=FERN[1]),
    'RoadCrew': top('#D8E03A', '#F07C22', '#E9EDF0', Sleeve=rings('#E9EDF0', '#D8E03A', (0.25, 0.31)), Vest=rings('#E9EDF0', '#F07C22', (1.16, 1.20), (1.27, 1.31)),
                    Pouches='#C9601A', Collar='#F07C22', Cuffs='#3A3F47', Belt='#3A3F47'),
    'HarvestFlannel': top(plaid('#B5482F', '#43211D', '#E8B65A', 0.10), CREAM, '#8C6A45', Pouches='#7A5230', Strap='#5C3D24', Belt='#4A2A24', Cuffs='#7F3325', Collar='#7F3325'),
    'DeckhandHoodie': top(stripes('#F1EFE6', '#2C4A78', 0.075), '#2C4A78', '#E05A3A', Hood='#2C4A78', Sleeve=stripes('#F1EFE6', '#2C4A78', 0.075)),
    'NightHoodie': top(badge('#3E4A61', down(AMBER, '#2A2F3A', (0.20, 0.212)), 0, 1.27, 0.055), AMBER, AMBER, Sleeve=rings(AMBER, '#2A2F3A', (0.14, 0.165), (0.185, 0.195)),
                       Hood='#20242D', Cuffs='#20242D', Belt='#20242D'),
    'EmberPuffer': top(where(lambda s, t: t > 1.255, '#F0702A', '#2B2E36'), '#23262D', '#F7C14A', Trunk=zipped(where(lambda s, t: t > 1.255, '#F0702A', '#2B2E36'), '#23262D', '#F7C14A'),
                       Sleeve=where(lambda s, t: t < 0.20, '#F0702A', '#2B2E36'), Collar='#F0702A'),
    'GlacierPuffer': top(facets(ICE, 0.12, 5), '#2E7F92', '#F2F5FA', Trunk=zipped(facets(ICE, 0.12, 5), '#2E7F92', '#F2F5FA'), Collar='#2E7F92'),
    'OrchardShirt': top(plaid('#5C8A57', '#24402F', '#E9E2B8', 0.085), '#E9E2B8', '#8C6A45', Pouches='#8A5A34', Strap='#5C3D24', Collar='#2F5540', Cuffs='#2F5540'),
    'SixfoldShirt': top(combs('#1F2C49', '#34507F', 0.09, 0.3, line=0.0025, edge='#16203A'), AMBER, '#FFD071', Vest=badge('#16203A', AMBER, 0, 1.245, 0.055, '#F2F5FA'),
                        Pouches='#C97F16', Cuffs=AMBER, Belt='#16203A', Collar='#16203A'),
}
TROUSERS = {
    'SlateTrousers': legs('#5A6678', '#2D3440'),
    'SandTrousers': legs(SAND, '#6B5738'),
    'FernTrousers': legs(facets(FERN, 0.085, 2), '#39362A', Pocket=FERN[1]),
    'Dungarees': legs(fade('#56759C', '#2F4C78', 0.2, 0.9), '#A9BFD8', Pocket='#26406A', Cuffs='#B9CBDF'),
    'TrackPants': legs(down('#F4F4F0', '#20232B', (0.115, 0.133), (0.148, 0.166)), '#20232B', Leg=where(lambda s, t: (s > 0.112) & (s < 0.172) & ~((s > 0.133) & (s < 0.15)), '#F4F4F0', '#20232B'),
                       Cuffs='#D9453A'),
    'HazardTrousers': legs('#3A3D45', '#F2C21E', Leg=where(lambda s, t: t < 0.33, slanted('#F2C21E', '#26282E', 0.07), '#3A3D45'), Pocket='#26282E'),
    'TrailShorts': legs(where(lambda s, t: t > 0.535, '#C56A35', '#2E3946'), '#E9E2B8', Leg=where(lambda s, t: t > 0.535, '#C56A35', rings('#E9E2B8', '#2E3946', (0.27, 0.30), (0.315, 0.325))), Pouch='#5C3D24'),
    'RallyShorts': legs('#F1EFE6', '#2C7A72', Leg=where(lambda s, t: t > 0.535, where(lambda s, t: np.abs(s - 0.14) < 0.035, '#2C7A72', '#F1EFE6'), stripes('#2C7A72', '#1D4F50', 0.06)), Pouch='#1D4F50'),
    'GlacierTrousers': legs(facets(ICE, 0.11, 8), '#2E7F92', Pocket=ICE[1]),
}


def bones(ground, bone):
    """A drawn skeleton: joints along each finger."""
    import hands
    fingers = [(t, hands.KNUCKLE[0] + out, length) for t, length, _, out in hands.FINGERS]

    def painted(s, t):
        shown = np.zeros(s.shape, bool)
        for across, knuckle, length in fingers:
            x = knuckle
            shown |= thick_line(s, t, (0.018, across * 0.55), (x - 0.014, across * 0.97), 0.0042)
            for part in hands.FINGER_LENGTHS:
                shown |= thick_line(s, t, (x + 0.004, across), (x + part * length - 0.005, across), 0.0042)
                x += part * length
        a, b, c = (np.array(p[:2]) for p in hands.THUMB)
        shown |= thick_line(s, t, a + 0.1 * (b - a), b - 0.12 * (b - a), 0.0045) | thick_line(s, t, b + 0.1 * (c - b), c, 0.0045)
        return shown
    return where(painted, bone, ground)


def thick_line(s, t, a, b, radius):
    """Thicker at its ends, as a bone is."""
    a, b = np.array(a, float), np.array(b, float)
    way = b - a
    at = np.clip(((s - a[0]) * way[0] + (t - a[1]) * way[1]) / (way @ way), 0, 1)
    return np.hypot(s - a[0] - at * way[0], t - a[1] - at * way[1]) < radius * (0.72 + 0.5 * np.abs(at - 0.5) * 2)


def hand(main, accent, **more):
    return {'Back': main, 'Palm': accent, 'Rest': accent, **more}


def sewn(leather, seam, patch=None):
    """Leather with a seam around each joint and along the thumb. The palm may have a patch."""
    import hands
    joints = np.cumsum([hands.KNUCKLE[0] + 0.014, *hands.FINGER_LENGTHS[:1]])

    def stitched(s, t):
        rings = np.any([(np.abs(s - x - 0.004 * np.cos((t - hands.INDEX_T + 0.03) * 40)) < 0.0012) & (t < hands.INDEX_T + 0.0145) for x in joints], 0)
        return rings | thick_line(s, t, (0.006, 0.034), (0.052, 0.050), 0.0013) | thick_line(s, t, (0.058, 0.054), (0.060, 0.086), 0.0013)
    ground = where(lambda s, t: (np.abs(s - 0.050) < 0.036) & (np.abs(t + 0.008) < 0.036), patch, leather) if patch else leather
    return where(stitched, seam, ground)


HANDS = {
    'WorkGloves': hand(sewn('#D9A03F', '#8A5F2B'), sewn('#D09A40', '#7A5426', '#4A4038'), Cuff='#4A3A2C', Plate='#6E4A2A'),
    'NightGrips': hand('#2A2F3A', '#4B5566', Plate='#6C7A90'),
    'OxbloodGloves': hand('#8C2F2B', '#4A1A1A', Cuff='#E8D9B0', Plate='#A8433A'),
    'HazardGloves': hand(slanted('#F2C21E', '#26282E', 0.045, slope=0.0), '#26282E', Plate='#F2C21E'),
    'ClinicGloves': hand('#4FB3A5', '#E9EFEF', Plate='#7BCABF'),
    'BoneGloves': hand(bones('#1D2027', '#F0EAD8'), '#1D2027', Plate='#1D2027', Cuff='#F0EAD8'),
    'SixfoldGloves': hand(combs('#1F2C49', '#34507F', 0.035, 0.3, line=0.0012, edge='#16203A'), '#16203A', Plate=AMBER, Cuff=AMBER),
}
SPECTACLES = {
    'AmberShades': dict(Frame='#2A2F3A', Lens='#F5A028', Strap='#2A2F3A'),
    'SkyGoggles': dict(Frame='#F1EFE6', Lens='#3FC3E8', Strap='#E05A3A'),
    'Aviators': dict(Frame='#E8C25A', Lens='#2B3A33', Strap='#E8C25A'),
    'RoseAviators': dict(Frame='#F4F1EA', Lens='#E86A92', Strap='#F4F1EA'),
    'CyanVisor': dict(Frame='#23262D', Lens='#3DF0E0', Strap='#23262D'),
    'EmberVisor': dict(Frame='#E9EDF0', Lens='#FF6A2A', Strap='#E9EDF0'),
}


def ellipse(x, z, a, b):
    return lambda s, t: ((np.abs(s) - x) / a) ** 2 + ((t - z) / b) ** 2 < 1


def some(*tests):
    return lambda s, t: np.any([test(s, t) for test in tests], 0)


def lynx_face():
    fur = where(lambda s, t: (np.abs(s) > 0.088) & (t < 1.64), '#F4E7CB', '#D08A3C')
    fur = where(some(ellipse(0.02, 1.575, 0.036, 0.032), ellipse(0.045, 1.655, 0.032, 0.026), ellipse(0, 1.52, 0.05, 0.03)), '#F7EEDA', fur)
    marks = some(*[lambda s, t, z=z: (np.abs(np.abs(s) - 0.013 - (z - 1.70) * 0.2) < 0.0045) & (np.abs(t - z) < 0.012) for z in (1.70, 1.73)],
                 lambda s, t: (np.abs(t - 1.60 - (np.abs(s) - 0.08) * 0.5) < 0.0045) & (np.abs(s) > 0.066) & (np.abs(s) < 0.105),
                 lambda s, t: (np.abs(t - 1.575 - (np.abs(s) - 0.08) * 0.5) < 0.0045) & (np.abs(s) > 0.062) & (np.abs(s) < 0.1))
    fur = where(marks, '#5A3720', fur)
    return where(lambda s, t: (t > 1.79) & (np.abs(np.abs(s) - 0.074) < 0.016 - (t - 1.79) * 0.14), '#F1C9A8', where(lambda s, t: t > 1.84, '#5A3720', fur))


def grin(ground, bone):
    """Teeth across a bandana."""
    teeth = lambda s, t: (np.abs(t - 1.562 - s * s * 6) < 0.0165) & (np.abs(s) < 0.07)  # noqa: E731
    gaps = lambda s, t: (np.mod(s / 0.0155, 1) < 0.14) | (np.abs(t - 1.562 - s * s * 6) < 0.0018)  # noqa: E731
    return where(lambda s, t: teeth(s, t) & ~gaps(s, t), bone, ground)


def goalie_face(ground, marks, paint):
    holes = some(*[lambda s, t, x=x, z=z: np.hypot(np.abs(s) - x, t - z) < 0.0048 for x, z in ((0.012, 1.60), (0.03, 1.59), (0.048, 1.60), (0.02, 1.572), (0.038, 1.568),
                                                                                               (0.012, 1.545), (0.03, 1.54), (0.018, 1.72), (0.04, 1.725), (0, 1.745), (0.026, 1.748))])
    return where(holes, marks, where(lambda s, t: (np.abs(s) < 0.010 + (t - 1.68) * 0.22) & (t > 1.69), paint, where(
        lambda s, t: (np.abs(s) > 0.045) & (np.abs(t - 1.612 - (np.abs(s) - 0.06) * -0.6) < 0.011), paint, ground)))


MASKS = {
    'Lynx': ('Mask_Lynx', dict(Front=lynx_face(), Extra='#3A2418', Strap='#5A3720')),
    'Outlaw': ('Mask_Bandana', dict(Front=where(lambda s, t: np.abs(t - 1.478 - np.abs(s) * 0.0) < 0.006, CREAM, spots(CREAM, '#B8352E', 0.034, 0.0062)), Strap='#8F2823')),
    'Grin': ('Mask_Bandana', dict(Front=grin('#23262D', '#F0EAD8'), Strap='#16181D')),
    'Goalie': ('Mask_Goalie', dict(Front=goalie_face('#F1EFE6', '#3A3230', '#C8372D'), Strap='#3A3230')),
    'Filter': ('Mask', dict(Front='#3C4A40', Extra='#D8A23A', Strap='#23262D')),
}

# What the player's own arms wear with a costume: sleeves and gloves.
COSTUMES = {
    'Beekeeper': (top('#EDE7D6', '#8A5A34', '#F2A52B'), '#8A5A34'),
    'Diver': (top('#B98F52', '#D9963A', '#D9963A'), '#3A3128'),
    'Scarecrow': (top('#5B4A6E', '#EBC35C', '#C8553A'), '#CDAA74'),
    'Astronaut': (top('#EEF1F5', '#8793A5', '#F0702A'), '#8793A5'),
    'Robot': (top('#8793A5', '#D9B23A', '#2B3038', Sleeve=rings('#2B3038', '#8793A5', (0.205, 0.285))), '#2B3038'),
}

# What is painted: the folder, the atlas, the rows, how dull they are.
FAMILIES = (('Tshirts', cloth.SHIRT, SHIRTS, 0.85), ('Pants', cloth.PANTS, TROUSERS, 0.9), ('Gloves', cloth.GLOVES, HANDS, 0.8),
            ('Glasses', cloth.GLASSES, SPECTACLES, 0.25), ('Masks', cloth.MASK, {name: row for name, (_, row) in MASKS.items()}, 0.75),
            ('Costumes', cloth.SHIRT, {name: row for name, (row, _) in COSTUMES.items()}, 0.75))


# Opacity, which cloth doesn't need, tells the game how much of a side's colour it takes on in a match: what is worn over clothes none, and
# what is seen from near in its own colours half. Read by `content/Characters/Sides/Side.glsl`.
SHOWN = {'Trunk', 'Collar', 'Hood', 'Cords'}
GEAR = {'Vest', 'Pouches', 'Belt', 'Cuffs', 'Strap', 'Bands', 'Knee', 'Pouch', 'Cuff'}


def paint(atlas, row):
    """Four samples a pixel. Beyond its edges a region goes on a little, so that nothing shines through when it is drawn small."""
    tall = next(iter(atlas.values())).tall
    x, y = np.meshgrid((np.arange(cloth.WIDE * 2) + 0.5) / 2, (np.arange(tall * 2) + 0.5) / 2)
    picture = np.zeros((*x.shape, 4)) + [0.5, 0.5, 0.5, 1]
    for name, region in atlas.items():
        left, top_, width, height = region.rectangle
        here = np.s_[max(0, top_ - 12) * 2:(top_ + height + 12) * 2, max(0, left - 12) * 2:(left + width + 12) * 2]
        s, t = region.cloth(x[here], y[here])
        picture[here][..., 3] = 0 if name in GEAR else 0.5 if name in SHOWN else 1
        picture[here][..., :3] = as_pattern(row.get(name, row.get('Rest', '#808080')))(s, t, region.high[0] - region.low[0])
    return picture.reshape(tall, 2, cloth.WIDE, 2, 4).mean((1, 3))


def save(path, picture):
    os.makedirs(os.path.dirname(path), exist_ok=True)
    rows = np.round(np.clip(picture, 0, 1) * 255).astype('u1')
    raw = np.concatenate([np.zeros((len(rows), 1), 'u1'), rows.reshape(len(rows), -1)], 1).tobytes()

    def chunk(kind, data):
        return struct.pack('>I', len(data)) + kind + data + struct.pack('>I', zlib.crc32(kind + data))
    with open(path, 'wb') as f:
        f.write(b'\x89PNG\r\n\x1a\n' + chunk(b'IHDR', struct.pack('>IIBBBBB', rows.shape[1], rows.shape[0], 8, 6, 0, 0, 0))
                + chunk(b'IDAT', zlib.compress(raw, 9)) + chunk(b'IEND', b''))


def write(path, text):
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, 'w') as f:
        f.write(text + '\n')


if __name__ == '__main__':
    wanted = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else []
    for family, atlas, rows, roughness in FAMILIES:
        for name, row in rows.items():
            if wanted and name not in wanted:
                continue
            picture = f'Textures/Cloth/{family}/{name}'
            save(os.path.join(CONTENT, picture + '.png'), paint(atlas, row))
            material = f'<Material texture="{picture}" roughness="{roughness}"/>'
            if family == 'Masks':
                write(os.path.join(CONTENT, 'Skins', 'Masks', 'Colours', f'{name}.xml'), material)
                write(os.path.join(CONTENT, 'Skins', 'Masks', f'{name}.xml'), '<!-- A mask is a part of the human body in colours of its own. -->\n'
                      f'<Object name="{name}"><ModelRenderer model="Models/People/Human" part="{MASKS[name][0]}" materials="Skins/Masks/Colours/{name}"/></Object>')
                continue
            if family == 'Costumes':
                write(os.path.join(CONTENT, 'Skins', 'InGame', 'Costumes', 'Arms', f'{name}Sleeves.xml'), material)
                write(os.path.join(CONTENT, 'Skins', 'InGame', 'Costumes', 'Arms', f'{name}Gloves.xml'), f'<Material baseColor="{COSTUMES[name][1]}" roughness="0.8"/>')
                continue
            for place in ('Lobby', 'InGame'):
                write(os.path.join(CONTENT, 'Skins', place, family, f'{name}.xml'), material)

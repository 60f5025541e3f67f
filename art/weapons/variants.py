"""The arsenal: one row per weapon. A new weapon of a known class is a new row."""

from long_guns import assault_rifle, heavy, shotgun, sniper_rifle, sub_machine_gun
from handheld import cleaver, dagger, grenade, hatchet, knife, machine_pistol, pistol, revolver

GRIP = dict(colour="#3F495B", rough=0.7)
METAL = dict(colour="#8E99AA", metal=0.55, rough=0.35)
AMBER = dict(colour="#FFB52E", rough=0.45)
GLASS = dict(colour="#5CCBFF", rough=0.15, glow=0.55)


def lens(colour="#8FD6FF"):
    """A scope's glass; its darkness lies in the vertices."""
    return dict(Glow=dict(colour=colour, rough=0.12))


def paint(body, accent="#FFB52E", **more):
    return dict(Body=dict(colour=body, rough=0.5), Grip=GRIP, Metal=METAL, Accent=dict(AMBER, colour=accent), Glow=GLASS, **more)


# name, weapon class, builder, measures in metres, materials
VARIANTS = [
    ("Kestrel", "AssaultRifle", assault_rifle, dict(handguard=0.395, barrel=0.085, stock=0.300), paint("#3F5A86", Glass=dict(colour="#8FDCFF", rough=0.1, alpha=0.2))),
    ("Harrier", "AssaultRifle", assault_rifle, dict(handguard=0.470, barrel=0.150, stock=0.330, scope=0.200, magazine=0.120), paint("#7A6A4A", accent="#3CCB7F") | lens()),
    ("Goshawk", "AssaultRifle", assault_rifle, dict(handguard=0.330, barrel=0.040, stock=0.230, drum=0.072), paint("#8A3F4E", accent="#F2F5FA", Glass=dict(colour="#FFD08F", rough=0.1, alpha=0.2))),
    ("Condor", "AssaultRifle", assault_rifle, dict(handguard=0.430, barrel=0.080, muzzle="silencer", stock=0.300, magazine=0.210, scope=0.170), paint("#2F8F7A", accent="#FFB52E") | lens()),
    ("Wren", "Pistol", pistol, dict(barrel=0.150, light=True), paint("#4A6391")),
    ("Finch", "Pistol", pistol, dict(barrel=0.105), paint("#D9913F", accent="#0E1726")),
    ("Raven", "Pistol", revolver, dict(barrel=0.235), paint("#6B559A", accent="#B58CFF")),
    ("Lovebirds", "Pistol", machine_pistol, dict(barrel=0.130), paint("#2FA37C", accent="#FF7A5C")),
    ("Bulwark", "Shotgun", shotgun, dict(barrel=0.640, stock=0.330), paint("#A9473A", Wood=dict(colour="#A8683A", rough=0.55), Brass=dict(colour="#D9A441", metal=0.6, rough=0.35))),
    ("Magpie", "Shotgun", shotgun, dict(barrel=0.470), paint("#5C7396", accent="#5CCBFF", Wood=dict(colour="#8A6247", rough=0.55), Brass=dict(colour="#D9A441", metal=0.6, rough=0.35))),
    ("Bittern", "Shotgun", shotgun, dict(barrel=0.720, stock=0.350, bayonet=True), paint("#6F7F4B", Wood=dict(colour="#7A4A2A", rough=0.55), Brass=dict(colour="#D9A441", metal=0.6, rough=0.35))),
    ("MP5", "MachineGun", sub_machine_gun, dict(handguard=0.335, barrel=0.030, stock=0.270), paint("#3E8C8A")),
    ("Swift", "MachineGun", sub_machine_gun, dict(handguard=0.320, barrel=0.010, stock=0, magazine=0.230), paint("#D0D6DF", accent="#F0483E")),
    ("Plover", "MachineGun", sub_machine_gun, dict(handguard=0.380, barrel=0.060, stock=0.310, solid=True, magazine=0.130), paint("#6A55A0", accent="#B58CFF")),
    ("Osprey", "MachineGun", sub_machine_gun, dict(handguard=0.440, barrel=0.130, stock=0.300, drum=0.088), paint("#4C6B52")),
    ("Heron", "SniperRifle", sniper_rifle, dict(barrel=0.760, stock=0.320, scope=0.310), paint("#6F7F4B") | lens()),
    ("Albatross", "SniperRifle", sniper_rifle, dict(barrel=0.980, stock=0.360, scope=0.400), paint("#6FA9C6", accent="#F0483E") | lens("#FF8FA0")),
    ("Merlin", "SniperRifle", sniper_rifle, dict(barrel=0.560, stock=0.270, scope=0.220), paint("#9A5F3C") | lens()),
    # Sold by the store.
    ("Toucan", "AssaultRifle", assault_rifle, dict(handguard=0.360, barrel=0.060, stock=0.260, magazine=0.150), paint("#27324E", accent="#FF7A2E", Glass=dict(colour="#FFC98F", rough=0.1, alpha=0.2)) | dict(Grip=dict(colour="#B9B4A6", rough=0.7))),
    ("Puffin", "MachineGun", sub_machine_gun, dict(handguard=0.350, barrel=0.020, stock=0.240, drum=0.066), paint("#E9EDF4", accent="#F0702E")),
    ("Hornbill", "Shotgun", shotgun, dict(barrel=0.560, stock=0.300), paint("#333B4D", accent="#FFC940", Wood=dict(colour="#D9A23C", rough=0.5), Brass=dict(colour="#D9A441", metal=0.6, rough=0.35))),
    ("Kingfisher", "SniperRifle", sniper_rifle, dict(barrel=0.680, stock=0.300, scope=0.260), paint("#1F86B5", accent="#FF7A2E") | lens("#FFC08A")),
    ("Talon", "Knife", knife, dict(blade=0.175), paint("#C2503F", Steel=dict(colour="#DDE4EE", metal=0.5, rough=0.2))),
    ("Needle", "Knife", dagger, dict(blade=0.185), paint("#3E7C8C", accent="#5CCBFF", Steel=dict(colour="#DDE4EE", metal=0.5, rough=0.2))),
    ("Butcher", "Knife", cleaver, dict(blade=0.165), paint("#A8683A", accent="#F0483E", Steel=dict(colour="#DDE4EE", metal=0.5, rough=0.2))),
    ("Woodpecker", "Knife", hatchet, dict(blade=0.170), paint("#6F7F4B", Steel=dict(colour="#DDE4EE", metal=0.5, rough=0.2))),
    ("Hexad", "Heavy", heavy, dict(barrel=0.620), paint("#C98A2B", accent="#F2F5FA")),
    ("Cyclone", "Heavy", heavy, dict(barrel=0.480, shield=True), paint("#4F7FB0", accent="#FFB52E")),
    ("Behemoth", "Heavy", heavy, dict(barrel=0.800, flare=True), paint("#A8443C", accent="#FFD27A")),
    ("Cinder", "Grenade", grenade, dict(radius=0.030, can=True), paint("#3F5A86", accent="#5CCBFF") | dict(Glow=dict(colour="#5CCBFF", rough=0.3, glow=0.9))),
    ("Comet", "Grenade", grenade, dict(radius=0.040, fins=True), paint("#A9473A", accent="#F2F5FA") | dict(Glow=dict(colour="#FF4A3E", rough=0.3, glow=0.9))),
    ("Ember", "Grenade", grenade, dict(radius=0.036), paint("#4E6B3C", accent="#FFB52E") | dict(Glow=dict(colour="#FF8A2E", rough=0.3, glow=0.9))),
]

# Other paints for the body: weapon, name of the material and of the icon's ending, colour
PAINTS = [("MP5", "Citrus", "#C3D62F")]

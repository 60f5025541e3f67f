"""The interface's sounds: one small set of voices, all in F major without its half steps.

Rising is good, falling is bad, D below F is a refusal. What is heard often is short, dry and quiet;
only rewards may ring. Run: python3 ui.py [name ...]
"""

import sys
from multiprocessing import Pool

from dsp import *

QUIET, NORMAL, REWARD = -25, -21, -18

# Heard together with others: a tab's own sound comes with that of the menu and maybe with a button's click, and six players are found within
# six frames. Together they are as loud as one.
TAB, MENU, ONE_OF_SIX = NORMAL - 3, NORMAL - 8, NORMAL - 6
HALL = room(0.9, 7000, 5, 0.012)


def tap(note, length=0.11, soft=0.0):
    """The family's own voice: a small wooden bar."""
    f = hz(note)
    bar = body([(f, length / 3.6, 1), (f * 3.93, 0.012, 0.35), (f * 9.1, 0.004, 0.3)], length, 2, 0, 9000)
    click = filt(noise(0.006, 4) * decay(0.006, 0.0012), ("bp", 3400, 0.8))
    return mix((0, 1, bar), (0, 0.9 * (1 - soft), click))


def glass(note, length=0.6):
    """The bright one: a small bell, kept for good news."""
    f, t = hz(note), times(length)
    strike = np.sin(2 * np.pi * f * t + 1.6 * np.exp(-t / 0.05) * np.sin(2 * np.pi * 3.5 * f * t))
    return (strike + 0.3 * np.sin(4 * np.pi * f * t) * np.exp(-t / 0.08)) * decay(length, length / 4.5, 0.001) * 0.7


def air(f0, f1, length, seed=1, peak=0.4, q=1.4):
    return sweep(noise(length, seed), "bp", np.geomspace(f0, f1, int(length * RATE)), q) * hump(length, peak) * 1.6


def thud(f=90, length=0.12):
    low = glide(f * 1.8, f, length, 0.015) * decay(length, length / 3.5)
    return mix((0, 1, low), (0, 0.7, filt(noise(0.03, 9) * decay(0.03, 0.006), ("lp", 900, 0.7))))


def latch(size=1.0, seed=1, length=0.07):
    """Two pieces of metal that meet."""
    ring = plate(1500 / size, length, 0.018 * size, seed, 9, 7000)
    return mix((0, 0.6, ring), (0, 1, filt(noise(0.012, seed) * decay(0.012, 0.002), ("bp", 2600 / size, 0.9))))


def coin(f=4186, seed=1):
    return body([(f, 0.05, 1), (f * 1.335, 0.06, 0.8), (f * 2.07, 0.02, 0.4)], 0.2, seed, 0.01, 20000)


def hum(note, length, peak=0.3):
    f, t = hz(note), times(length)
    return sum(np.sin(2 * np.pi * f * k * d * t) / k ** 1.5 for k in (1, 2, 3, 4) for d in (0.998, 1.002)) * hump(length, peak) * 0.4


def run(voice, notes, step, start=0.0, rise=0.0, *args):
    """One note after the other, a little louder each time if rise is set."""
    return [(start + i * step, 0.8 + rise * i, voice(note, *args)) for i, note in enumerate(notes.split())]


def ringing(*layers, wet=0.25):
    """Rewards stand in a small hall."""
    dry = mix(*layers)
    return mix((0, 1, dry), (0, wet * 2.2, convolve(dry, HALL)))


def bark(seed, f=330, length=0.17):
    """A throat: a rough pulse through three hollows that open and close."""
    n, r = int(length * RATE), rng(seed)
    pitch = f * (0.75 + 0.45 * np.sin(np.linspace(0.25, 2.9, n))) * (1 + 0.03 * filt(r.standard_normal(n), ("lp", 120, 0.7)) * 8)
    phase = np.cumsum(pitch) / RATE
    pulse = (1 - 2 * (phase % 1)) * 0.7 + r.standard_normal(n) * 0.25
    mouth = np.sin(np.linspace(0, np.pi, n))
    voice = sum(g * sweep(pulse, "bp", low + (high - low) * mouth, q, 8) for low, high, q, g in ((450, 900, 4, 1.3), (1000, 1600, 5, 0.9), (2400, 2900, 5, 0.5)))
    return filt(drive(normal(voice) * hump(length, 0.2, 0.7), 2.5), ("hp", 180, 0.7))


def growl(length):
    t = times(length)
    flutter = 0.55 + 0.45 * np.sin(2 * np.pi * (24 + 5 * np.sin(9 * t)) * t)
    saw = 1 - 2 * ((np.cumsum(92 + 30 * np.sin(np.pi * t / length)) / RATE) % 1)
    throat = filt(saw + noise(length, 4), ("lp", 2400, 0.7), ("peak", 480, 2, 12), ("peak", 1150, 2, 8), ("hp", 90, 0.7))
    return throat * flutter * hump(length, 0.35, 0.8)


def wheel_loop(length, ticks, f):
    """Ticks over a soft hum, closed into a ring; its speed is set by whoever plays it."""
    base = np.zeros(int(length * RATE))
    t = times(length)
    for i in range(ticks):
        x = tap("F5" if i % 2 else "A5", 0.09)
        at = int(i * length / ticks * RATE)
        base[(at + np.arange(len(x))) % len(base)] += x * (1 if i % 2 else 0.8)
    whole = round(f * length) / length
    return base + 0.16 * np.sin(2 * np.pi * whole * t) * (0.8 + 0.2 * np.cos(2 * np.pi * ticks * t / length))


# name: (loudness, layers). The sign's six facets are six notes, the sixth one apart: F A C D C and a high F.
SIX = "F4 A4 C5 D5 C5"
SOUNDS = {
    "defaultButtonClick": lambda: (NORMAL, mix((0, 1, tap("C6", 0.08)))),
    "vipButtonClick": lambda: (NORMAL, mix((0, 1, tap("C6", 0.08)), (0.035, 0.5, glass("F6", 0.22)))),
    "playButton": lambda: (NORMAL + 2, mix((0, 0.9, thud(110, 0.14)), (0, 1, tap("F5", 0.12)), (0.055, 1, tap("C6", 0.14)))),
    "lobbyLeftMenuDefault": lambda: (MENU, mix((0, 1, tap("A5", 0.09)))),
    "lobbyMainMode": lambda: (TAB, mix((0, 1, tap("F5")), (0.04, 0.8, tap("C6", 0.08)))),
    "lobbyArsenalMode": lambda: (TAB, mix((0, 1, tap("G5")), (0.03, 0.7, latch(1.1, 3)))),
    "lobbyDogMode": lambda: (TAB, mix((0, 1, tap("D5")), (0.05, 0.8, tap("D5", 0.07)))),
    "lobbySkillsMode": lambda: (TAB, mix((0, 1, tap("A5")), (0.03, 0.4, glass("D6", 0.2)))),
    "lobbyShopMode": lambda: (TAB, mix((0, 1, tap("G5")), (0.035, 0.35, coin(4699)))),
    "lobbyMissionsMode": lambda: (TAB, mix((0, 1, tap("D6")), (0.04, 0.8, tap("A5", 0.08)))),
    "lobbySettingsMode": lambda: (TAB, mix((0, 0.9, tap("D6")), (0.03, 0.4, latch(0.7, 5)), (0.065, 0.3, latch(0.7, 6)))),
    "openPlayerProfile": lambda: (NORMAL, mix((0, 0.5, air(500, 2600, 0.16)), (0.03, 1, tap("A5")), (0.085, 0.8, tap("C6", 0.09)))),
    "closePlayerProfile": lambda: (NORMAL, mix((0, 0.5, air(2600, 500, 0.16)), (0.02, 1, tap("C6")), (0.075, 0.8, tap("A5", 0.09)))),
    "openLobby": lambda: (REWARD - 3, ringing((0, 0.5, air(200, 1800, 0.5, 2, 0.7)), (0.28, 0.8, thud(65, 0.3)), *run(glass, "F4 C5 A5", 0.05, 0.28))),
    "offerNextSlide": lambda: (QUIET, mix((0, 1, air(900, 2600, 0.13, 3)), (0.05, 0.5, tap("G5", 0.07, 1)))),
    "notification": lambda: (NORMAL, mix(*run(glass, "C6 F6", 0.07, 0, 0.1, 0.25))),
    "defaultScrollTick": lambda: (QUIET, tap("F6", 0.035)),
    "caseScroll": lambda: (QUIET, mix((0, 1, tap("C6", 0.035)), (0, 0.3, latch(0.8, 8, 0.03)))),
    "softCurrencyAdded": lambda: (NORMAL, mix((0, 0.5, air(3000, 6500, 0.09, 6)), (0.01, 0.7, tap("A5", 0.08)), (0.06, 0.8, tap("D6", 0.1)))),
    "hardCurrencyAdded": lambda: (NORMAL, mix((0, 0.8, coin(4186, 1)), (0.05, 0.9, coin(4699, 2)), (0.095, 1, coin(5588, 3)))),
    "keysCurrencyAdded": lambda: (NORMAL, mix((0, 0.9, latch(0.55, 3)), (0.05, 0.8, latch(0.5, 4)), (0.07, 0.6, glass("C6", 0.2)))),
    "softCurrencyRemoved": lambda: (NORMAL, mix((0, 0.5, air(6000, 2200, 0.11, 6)), (0.03, 0.8, tap("A5", 0.09)))),
    "hardCurrencyRemoved": lambda: (NORMAL, mix((0, 0.9, coin(4699, 2)), (0.055, 0.8, coin(3520, 3)))),
    "keysCurrencyRemoved": lambda: (NORMAL, mix((0, 1, latch(0.6, 3)), (0.06, 0.9, latch(0.8, 4)))),
    "notEnoughSoftCurrency": lambda: (NORMAL, mix((0, 1, tap("F4", 0.13)), (0.09, 1, tap("D4", 0.17)))),
    "notEnoughHardCurrency": lambda: (NORMAL, mix((0, 1, tap("F4", 0.13)), (0.09, 1, tap("D4", 0.17)), (0, 0.2, coin(2793)))),
    "notEnoughKeysCurrency": lambda: (NORMAL, mix((0, 1, tap("F4", 0.13)), (0.09, 1, tap("D4", 0.17)), (0, 0.5, latch(1.2, 4)))),
    "inAppPurchaseComplete": lambda: (REWARD, ringing((0, 0.5, coin(4186)), *run(glass, "C5 F5 A5 C6", 0.08, 0.02, 0.1, 0.7))),
    "inAppPurchaseFailed": lambda: (NORMAL, mix((0, 1, tap("A4", 0.14)), (0.08, 1, tap("F4", 0.14)), (0.16, 1, tap("D4", 0.13)))),
    "equipWeapon": lambda: (NORMAL, mix((0, 0.8, latch(1.3, 3)), (0.06, 1, latch(1.9, 7, 0.12)), (0.06, 0.6, tap("F5")))),
    "equipGrenade": lambda: (NORMAL, mix((0, 0.8, latch(0.6, 9, 0.1)), (0.07, 0.9, thud(150, 0.1)), (0.07, 0.6, tap("F5")))),
    "equipArmor": lambda: (NORMAL, mix((0, 0.8, grains(0.1, 900, 1500, 6000, 5) * hump(0.1) * 2), (0.08, 1, thud(120, 0.13)), (0.08, 0.6, tap("F5")))),
    "inspectArsenalItem": lambda: (NORMAL, mix((0, 0.6, air(700, 2200, 0.14, 4)), (0.05, 0.7, latch(1.0, 2)), (0.05, 0.6, tap("G5", 0.09)))),
    "upgradeArsenalItem": lambda: (REWARD - 1, ringing((0, 0.7, latch(1.6, 5, 0.12)), (0.09, 0.7, latch(1.3, 6, 0.1)), *run(glass, "F5 A5 D6", 0.06, 0.16, 0.1, 0.5), wet=0.15)),
    "caseDrop": lambda: (REWARD - 2, ringing((0, 1, thud(70, 0.25)), (0.004, 0.5, latch(2.4, 3, 0.2)), (0.11, 0.35, latch(2.0, 4, 0.1)), (0.17, 0.15, latch(1.9, 5, 0.1)), wet=0.12)),
    "dropCaseFromReward": lambda: (REWARD - 2, ringing((0, 0.4, air(2400, 400, 0.2, 3, 0.8)), (0.19, 1, thud(70, 0.25)), (0.194, 0.5, latch(2.4, 6, 0.2)), wet=0.12)),
    "caseUnlock": lambda: (NORMAL, mix((0, 0.7, latch(0.8, 3)), (0.07, 0.8, latch(0.9, 4)), (0.15, 1, latch(1.7, 5, 0.12)))),
    "caseOpenLock": lambda: (NORMAL, mix((0, 0.8, latch(0.9, 6)), (0.1, 1, latch(1.5, 7, 0.15)), (0.1, 0.4, thud(140, 0.1)))),
    "caseOpen": lambda: (REWARD, ringing((0, 0.8, latch(2.2, 5, 0.15)), (0.02, 0.6, air(300, 3800, 0.45, 7, 0.75)), (0.38, 0.8, thud(60, 0.3)), *run(glass, "F4 C5 F5 A5", 0.03, 0.38, 0, 0.9))),
    "caseShowItem": lambda: (REWARD, ringing((0, 0.5, thud(80, 0.2)), *run(glass, "A5 D6", 0.09, 0, 0.2, 0.8))),
    "lobbyDogBarks": lambda: (REWARD - 2, ringing((0, 1, bark(3)), (0.27, 0.9, bark(5, 350, 0.15)), wet=0.08)),
    "dogHappyGrowl": lambda: (NORMAL, growl(0.75)),
    "startSearchMatch": lambda: (NORMAL + 1, mix((0, 0.5, air(400, 2400, 0.2, 3, 0.7)), *run(tap, "F5 A5 C6", 0.065, 0.03))),
    "searchMatchMapFound": lambda: (NORMAL + 1, mix((0, 0.6, thud(95, 0.15)), *run(tap, "C5 F5", 0.06), (0.12, 0.5, glass("A5", 0.17)))),
    "searchMatchPlayerFound": lambda: (ONE_OF_SIX, mix((0, 1, tap("D6", 0.09)), (0.035, 0.35, glass("F6", 0.16)))),
    "new_player_in_room_sound": lambda: (NORMAL, mix((0, 1, tap("G5", 0.1)), (0.06, 0.8, tap("D6", 0.1)))),
    "completeSearchMatch": lambda: (REWARD, ringing((0, 0.9, thud(65, 0.3)), *run(glass, "F4 C5 F5 C6", 0.07, 0, 0.1, 0.8))),
    "match_searching_complete": lambda: (REWARD, ringing((0, 0.6, thud(80, 0.2)), *run(tap, "C5 D5 F5", 0.07), (0.21, 0.8, glass("C6", 0.9)), wet=0.2)),
    "startRewardScreen": lambda: (REWARD, ringing((0, 0.6, air(250, 2600, 0.5, 5, 0.85)), (0.45, 0.9, thud(60, 0.35)), (0.45, 0.5, hum("F3", 1.0, 0.05)), *run(glass, "F4 A4 C5 F5", 0.02, 0.45, 0, 1.0))),
    "showRewardScreenPanel": lambda: (NORMAL, mix((0, 0.7, air(500, 1900, 0.16, 5)), (0.08, 0.9, tap("F5", 0.13)), (0.08, 0.4, thud(120, 0.1)))),
    "showRewardBonuses": lambda: (NORMAL, mix(*run(tap, "F5 G5 A5 C6", 0.045, 0, 0.07, 0.09))),
    "openRewardBonus": lambda: (NORMAL, mix((0, 0.8, latch(0.9, 5)), *run(glass, "A5 C6", 0.05, 0.04, 0.1, 0.2))),
    "showGameResultCategory": lambda: (NORMAL, mix((0, 0.5, thud(130, 0.09)), (0, 1, tap("C5", 0.12)))),
    "battleResultTitleShow": lambda: (REWARD, ringing((0, 1, thud(55, 0.45)), (0, 0.5, latch(2.6, 3, 0.25)), (0, 0.6, hum("F2", 0.9, 0.04)), (0.01, 0.4, glass("C5", 0.8)))),
    "levelUp": lambda: (REWARD, ringing((0, 0.4, thud(80, 0.2)), *run(glass, "F4 A4 C5 F5 A5", 0.07, 0, 0.08, 0.7), (0.35, 1, glass("C6", 1.2)))),
    "bonusRewardShow1": lambda: (NORMAL, mix((0, 0.5, air(700, 2300, 0.12, 2)), (0.05, 1, tap("F5")))),
    "bonusRewardShow2": lambda: (NORMAL, mix((0, 0.5, air(700, 2300, 0.12, 3)), (0.05, 1, tap("A5")))),
    "bonusRewardShow3": lambda: (NORMAL, mix((0, 0.5, air(700, 2300, 0.12, 4)), (0.05, 1, tap("C6")))),
    "bonusRewardOpenCurrent": lambda: (REWARD, ringing((0, 0.8, latch(1.2, 5)), *run(glass, "C5 F5 A5 D6", 0.05, 0.05, 0.1, 0.7), wet=0.2)),
    "bonusRewardOpenOthers": lambda: (NORMAL, mix(*run(tap, "A5 F5", 0.06, 0, 0, 0.1), (0, 0.4, latch(1.2, 6)))),
    "battle_season_reward_get": lambda: (REWARD, ringing((0, 0.5, thud(75, 0.25)), (0.02, 0.4, coin(4186)), *run(glass, "D5 F5 A5 C6", 0.065, 0.02, 0.08, 0.8))),
    "battleVictory_mvp": lambda: (REWARD, ringing((0, 1, thud(55, 0.5)), (0, 0.7, hum("F3", 1.6, 0.06)), (0, 0.5, hum("C4", 1.6, 0.08)), *run(glass, "F4 C5 A5", 0.1, 0, 0.1, 1.0), (0.3, 1.1, glass("F6", 1.5)))),
    "battleVictory_title": lambda: (REWARD, ringing((0, 0.9, thud(60, 0.4)), (0, 0.6, hum("F3", 1.0, 0.06)), *run(glass, "A4 F5", 0.1, 0, 0.2, 0.9))),
    "wheelStartSpin": lambda: (NORMAL, mix((0, 0.8, latch(1.6, 3, 0.1)), (0.03, 0.9, air(350, 2200, 0.25, 5, 0.8)))),
    "wheelWin": lambda: (REWARD, ringing(*run(glass, "C5 F5 A5 C6 F6", 0.06, 0, 0.06, 0.7), (0.1, 0.4, coin(4186)), (0.2, 0.4, coin(4699)))),
    "wheelLose": lambda: (REWARD - 2, ringing(*run(tap, "A4 G4 F4", 0.11, 0, 0, 0.2), (0.33, 1, tap("D4", 0.35)), wet=0.12)),
    "battleStepBegin": lambda: (NORMAL, mix(*run(tap, "F5 C6", 0.07), (0.07, 0.35, glass("C6", 0.2)))),
    "battleStepEnd": lambda: (NORMAL, mix(*run(glass, "A5 C6", 0.06, 0, 0.1, 0.23))),
    "battleTargetActivate": lambda: (NORMAL, mix((0, 0.8, latch(1.4, 6, 0.1)), (0.05, 0.8, tap("D6", 0.1)))),
    "battleTargetDeactivate": lambda: (NORMAL, mix((0, 0.8, tap("D6", 0.08)), (0.05, 0.9, latch(1.7, 7, 0.12)))),
    "battleWaypoint": lambda: (NORMAL, mix((0, 0.9, glass("F5", 0.2)), (0.06, 0.9, glass("D6", 0.22)))),
    "battleEnd": lambda: (REWARD, ringing((0, 0.8, thud(65, 0.35)), *run(glass, "F4 A4 C5 F5", 0.08, 0, 0.1, 0.9))),
    "battleRewardSound": lambda: (REWARD, ringing((0, 0.5, coin(4186)), *run(glass, "A4 C5 F5 A5", 0.06, 0.03, 0.1, 0.8))),
    "metaStepBegin": lambda: (NORMAL, mix(*run(tap, "F5 A5", 0.07))),
    "metaStepEnd": lambda: (NORMAL, mix(*run(tap, "A5 C6", 0.06), (0.06, 0.4, glass("C6", 0.2)))),
    "metaEnd": lambda: (REWARD, ringing(*run(glass, "F4 C5 D5 A5", 0.08, 0, 0.1, 0.9))),
    "companyLogo": lambda: (REWARD, ringing((0, 0.35, air(150, 1500, 1.0, 3, 0.9)), *run(glass, SIX, 0.14, 0.1, 0.04, 0.8), (0.94, 1.3, glass("F6", 1.8)), (0.94, 0.9, thud(55, 0.5)), (0.94, 0.6, hum("F3", 1.8, 0.04)), wet=0.35)),
    "arsenalAssaultRifle": lambda: (NORMAL, mix((0, 0.8, latch(1.5, 21, 0.1)), (0.07, 1, latch(1.3, 22, 0.1)))),
    "arsenalPistol": lambda: (NORMAL, mix((0, 0.8, latch(0.8, 23)), (0.05, 1, latch(0.95, 24, 0.09)))),
    "arsenalShotgun": lambda: (NORMAL, mix((0, 0.7, air(900, 1500, 0.07, 4)), (0.05, 1, latch(2.1, 25, 0.1)), (0.15, 1, latch(1.8, 26, 0.12)))),
    "arsenalMachineGun": lambda: (NORMAL, mix(*((i * 0.028, 0.4 + 0.05 * i, latch(1.2, 30 + i)) for i in range(5)), (0.15, 1, latch(2.4, 27, 0.14)))),
    "arsenalSniperRifle": lambda: (NORMAL, mix((0, 0.8, latch(1.2, 28, 0.1)), (0.04, 0.5, air(1800, 2800, 0.09, 5)), (0.14, 1, latch(1.4, 29, 0.14)))),
    "arsenalKnife": lambda: (NORMAL, mix((0, 0.8, air(3200, 7500, 0.14, 6, 0.7)), (0.06, 0.5, body([(3520, 0.07, 1), (5870, 0.05, 0.6), (8100, 0.04, 0.3)], 0.22, 5, 0, 20000)))),
    "arsenalHeavy": lambda: (NORMAL, mix((0, 1, thud(85, 0.16)), (0.004, 0.8, latch(3.0, 31, 0.2)), (0.1, 0.5, latch(2.2, 32, 0.12)))),
    "arsenalGrenade": lambda: (NORMAL, mix((0, 0.8, body([(2960, 0.05, 1), (4750, 0.04, 0.7), (7020, 0.03, 0.4)], 0.15, 6, 0, 20000)), (0.08, 0.9, latch(1.1, 33)))),
    "gameLoadingSound": lambda: (NORMAL, wheel_loop(0.8, 4, 174.6)),
    "raitingProgress": lambda: (NORMAL, wheel_loop(0.6, 6, 174.6)),
}
LOOPS = {"gameLoadingSound", "raitingProgress"}


def make(name):
    target, sound = SOUNDS[name]()
    loop = name in LOOPS
    sound = filt(sound, ("hp", 60, 0.7), loop=loop)
    save("Sounds/Ui/" + name, finish(sound, target, 0.02, loop))


if __name__ == "__main__":
    with Pool(4) as pool:
        pool.map(make, sys.argv[1:] or SOUNDS, 4)

namespace Sixfold.Game.Arsenal;

/// <summary>The tabs of the bars inside the lobby's screens.</summary>
public enum ArsenalMenuTab
{
    Weapons = 0,
    Armor = 1,
    Grenades = 2,
    CustomBody = 3,
    Cases = 4,
    Gold = 5,
    Cash = 6,
    Keys = 7,
    Guns = 8,
    VIP = 9,
    Game = 10,
    Video = 11,
    Controls = 12,
    Audio = 13,
    Letter = 14,
    Capsules = 15,
    MyLeague = 16,
    TopPlayers = 17,
    TopFreinds = 18,
}

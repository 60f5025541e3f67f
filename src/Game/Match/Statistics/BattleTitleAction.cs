namespace Sixfold.Game.Match;

/// <summary>What the local player does that may earn a title at the end of the match.</summary>
public enum BattleTitleAction
{
    Shot = 0,
    Headshot = 1,

    /// <summary>With an array: a kill came before in this match (bool), the weapon upgrade (int), by headshot (bool).</summary>
    Kill = 2,
    Death = 3,

    /// <summary>With the amount as an int.</summary>
    Damage = 4,

    /// <inheritdoc cref="Damage"/>
    UtilityDamage = 5,

    /// <inheritdoc cref="Damage"/>
    Exp = 6,
    Assist = 7,

    /// <summary>With the price of all that the player carries, as an int.</summary>
    InvPrice = 8,

    /// <summary>With the player's rating, as an int.</summary>
    SetRating = 9,
    Footstep = 10,
}

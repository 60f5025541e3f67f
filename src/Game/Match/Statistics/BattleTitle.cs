using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>A title that a player may get at the end of a match.</summary>
public sealed class BattleTitle
{
    public bool isActive = true;

    /// <summary>Locale id.</summary>
    public string idsTitleString = "";

    /// <summary>Locale id; the text may show the count as {0}.</summary>
    public string idsDescriptionString = "";

    public BattleTitleType titleType;

    /// <summary>For <see cref="BattleTitleType.ClassKills"/>.</summary>
    public WeaponClass targetTypeClass;

    public BattleTitlePeriod titlePeriod = BattleTitlePeriod.PerMatch;

    /// <summary>How much of it earns the title.</summary>
    public int count = 1;
}

using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>A title that a player may get at the end of a match.</summary>
public sealed class BattleTitle
{
    public bool isActive = true;

    /// <summary>Praises somebody for being there to the end. Nobody gets it who has left.</summary>
    public bool isForStaying;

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

    /// <param name="told">A locale id, and a blank and what the text shows as {0}; null says nothing. Another player may have written it.</param>
    public static string Say(string? told)
    {
        var parts = (told ?? "").Split(' ', 2);
        return LocaleService.Current!.GetString(parts[0]).Replace("{0}", Label.Escape(OthersWords.Name(parts.ElementAtOrDefault(1) ?? "")), StringComparison.Ordinal);
    }
}

using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>A title that a player may get at the end of a match.</summary>
public sealed class BattleTitle
{
    public bool isActive = true;

    /// <summary>Praises the player for staying to the end, so a player who has left can't get it.</summary>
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

    /// <param name="told">
    /// The text's id, then a blank and what stands for {0} in the text. Null gives an empty text. It may come from another player, so it can be
    /// anything.
    /// </param>
    public static string Say(string? told)
    {
        var parts = (told ?? "").Split(' ', 2);
        return LocaleService.Current!.GetString(parts[0]).Replace("{0}", Label.Escape(OthersWords.Name(parts.ElementAtOrDefault(1) ?? "")), StringComparison.Ordinal);
    }
}

using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Players;

/// <summary>What the player should know about the copies of the profile. It is told at every start until the player has read it.</summary>
public static class ProfileNews
{
    private static Preferences Store => World.Current.Preferences;

    private static string GuestKey => $"guest {ProfileTrust.Server}";

    private static bool IsGuestUntold => ProfileState.Current.Stage == ProfileStage.Guest && Store.GetInt(GuestKey) == 0;

    /// <summary>As rich text; null when there is nothing to tell.</summary>
    public static string? Describe(ILocaleService locale)
    {
        var news = KeptCopies.Untold.ConvertAll(kept => locale.Format(kept.IsFromHere ? "ids_profile_kept_here" : "ids_profile_kept_there", Describe(kept.Loss, locale), Label.Escape(kept.File)));
        if (IsGuestUntold)
            news.Add(locale.GetString("ids_profile_guest"));
        return news.Count == 0 ? null : string.Join("\n\n", news);
    }

    /// <summary>The player has closed the message with all this.</summary>
    public static void MarkRead()
    {
        if (IsGuestUntold)
            Store.SetInt(GuestKey, 1);
        KeptCopies.MarkTold();
    }

    private static string Describe(ProfileLoss loss, ILocaleService locale) => string.Join(", ", new[]
    {
        ("ids_lost_matches", loss.Matches), ("ids_lost_purchases", loss.Purchases), ("ids_lost_rewards", loss.Rewards),
    }.Where(static part => part.Item2 > 0).Select(part => locale.Format(part.Item1, part.Item2)));
}

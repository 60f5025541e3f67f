using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Players;

/// <summary>What the player has to know about the copies of his profile. It is told at every start until he has read it.</summary>
public static class ProfileNews
{
    private const string Key = "profile news";

    private static Preferences Store => World.Current.Preferences;

    private static string GuestKey => $"guest {ProfileTrust.Server}";

    private static bool IsGuestUntold => ProfileState.Current.Stage == ProfileStage.Guest && Store.GetInt(GuestKey) == 0;

    /// <summary>As rich text; null when there is nothing to tell.</summary>
    public static string? Describe(ILocaleService locale)
    {
        var news = Read().ConvertAll(kept => locale.Format(kept.IsFromHere ? "ids_profile_kept_here" : "ids_profile_kept_there", Describe(kept.Loss, locale), Label.Escape(kept.File)));
        if (IsGuestUntold)
            news.Add(locale.GetString("ids_profile_guest"));
        return news.Count == 0 ? null : string.Join("\n\n", news);
    }

    /// <summary>The player has closed the message with all this.</summary>
    public static void MarkRead()
    {
        if (IsGuestUntold)
            Store.SetInt(GuestKey, 1);
        Store.Delete(Key);
        Store.Save();
    }

    /// <param name="file">Where the copy lies that didn't count.</param>
    /// <param name="loss">What it has of its own.</param>
    /// <param name="isFromHere">It was this device's.</param>
    internal static void Add(string file, ProfileLoss loss, bool isFromHere)
    {
        if (loss.IsNothing)
            return;
        Store.SetString(Key, JsonSerializer.Serialize(Read().Where(kept => kept.File != file).Append(new Kept(file, loss, isFromHere))));
        Store.Save();
    }

    private static string Describe(ProfileLoss loss, ILocaleService locale) => string.Join(", ", new[]
    {
        ("ids_lost_matches", loss.Matches), ("ids_lost_purchases", loss.Purchases), ("ids_lost_rewards", loss.Rewards),
    }.Where(static part => part.Item2 > 0).Select(part => locale.Format(part.Item1, part.Item2)));

    private static List<Kept> Read()
    {
        var text = Store.GetString(Key);
        try
        {
            return text.Length == 0 ? [] : JsonSerializer.Deserialize<List<Kept>>(text) ?? [];
        }
        catch (JsonException error)
        {
            Log.Exception(error, "reading what the player has to know");
            return [];
        }
    }

    private sealed record Kept(string File, ProfileLoss Loss, bool IsFromHere);
}

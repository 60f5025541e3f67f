namespace Sixfold.Game.Data;

/// <summary>Decides between two copies of the player's profile.</summary>
internal static class ProfileOrder
{
    public enum Counts
    {
        Here,
        There,

        /// <summary>They are two different profiles, and only the player knows which one to keep.</summary>
        AskPlayer,
    }

    /// <summary>Blank for profiles written before profiles had an id.</summary>
    public static string IdOf(UserRecord copy) => copy.profileId ?? "";

    /// <summary>Matches, and zombie levels won.</summary>
    public static long Earned(UserRecord copy) =>
        copy.totalGamePlayCount + (ProfileList<PlayedMapsDBList>.Parse(copy.mapsPlayed ?? "").maps?.Sum(static map => (long)(map?.playCount ?? 0)) ?? 0);

    /// <summary>
    /// Which copy counts: the one with more deletions, then with more matches and zombie levels won, then with the higher revision. Clocks
    /// aren't asked, since a device's may be wrong. When all three are equal, the copy here counts only if it has every change of the other.
    /// </summary>
    public static Counts Compare(UserRecord here, UserRecord there)
    {
        if (IdOf(here) != IdOf(there))
            return !here.firstInitDone ? Counts.There : !there.firstInitDone ? Counts.Here : Counts.AskPlayer;

        var order = (here.deletions, Earned(here), here.revision).CompareTo((there.deletions, Earned(there), there.revision));
        return order > 0 || (order == 0 && IsBuiltOn(here, there)) ? Counts.Here : Counts.There;
    }

    /// <summary>
    /// Whether <paramref name="copy"/> has every change that any device made to <paramref name="other"/>, so that nothing is lost without
    /// the other.
    /// </summary>
    public static bool IsBuiltOn(UserRecord copy, UserRecord other)
    {
        if (IdOf(copy) != IdOf(other))
            return false;

        // Older programs didn't count changes by device; for their copies only the revision can tell.
        return string.IsNullOrEmpty(other.deviceChanges) ? copy.revision == other.revision : Tally.Missing(copy.deviceChanges, other.deviceChanges) == 0;
    }
}

namespace Sixfold.Game.Data;

/// <summary>Decides between two copies of the player's profile.</summary>
internal static class ProfileOrder
{
    public enum Counts
    {
        Here,
        There,

        /// <summary>They are two profiles, and only the player knows which he wants.</summary>
        AskPlayer,
    }

    /// <summary>Blank for profiles from before they had one.</summary>
    public static string IdOf(UserRecord copy) => copy.profileId ?? "";

    /// <summary>Matches, and zombie levels won.</summary>
    public static long Earned(UserRecord copy) =>
        copy.totalGamePlayCount + (ProfileList<PlayedMapsDBList>.Parse(copy.mapsPlayed ?? "").maps?.Sum(static map => (long)(map?.playCount ?? 0)) ?? 0);

    /// <summary>
    /// Which copy counts. No clock has a say: what was deleted stays deleted, then the longer evening counts, and then who saved more often.
    /// Where all that is equal in copies that went apart, whoever asks last doesn't win: the backend's holds.
    /// </summary>
    public static Counts Compare(UserRecord here, UserRecord there)
    {
        if (IdOf(here) != IdOf(there))
            return !here.firstInitDone ? Counts.There : !there.firstInitDone ? Counts.Here : Counts.AskPlayer;

        var order = (here.deletions, Earned(here), here.revision).CompareTo((there.deletions, Earned(there), there.revision));
        return order > 0 || (order == 0 && IsBuiltOn(here, there)) ? Counts.Here : Counts.There;
    }

    /// <summary>Whether nothing is lost with the other copy: this one has every change that any device had made to it.</summary>
    public static bool IsBuiltOn(UserRecord copy, UserRecord other)
    {
        if (IdOf(copy) != IdOf(other))
            return false;

        // Programs that counted no changes leave only the revision to go by.
        return string.IsNullOrEmpty(other.deviceChanges) ? copy.revision == other.revision : Tally.Missing(copy.deviceChanges, other.deviceChanges) == 0;
    }
}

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

    /// <summary>
    /// Which copy counts. No clock has a say: what was deleted stays deleted, then the longer evening counts, and then whoever was built on
    /// the other.
    /// </summary>
    public static Counts Compare(UserRecord here, UserRecord there)
    {
        if (IdOf(here) != IdOf(there))
            return !here.firstInitDone ? Counts.There : !there.firstInitDone ? Counts.Here : Counts.AskPlayer;

        var (mine, other) = ((here.deletions, here.totalGamePlayCount, here.revision), (there.deletions, there.totalGamePlayCount, there.revision));
        return other.CompareTo(mine) > 0 ? Counts.There : Counts.Here;
    }

    /// <summary>Whether a copy was built on the other, so that nothing is lost with that one. Of copies from before devices were counted nobody knows.</summary>
    public static bool Includes(UserRecord copy, UserRecord other) =>
        IdOf(copy) == IdOf(other) && (copy.revision == other.revision || !string.IsNullOrEmpty(other.deviceChanges))
        && Tally.Read(other.deviceChanges).All(entry => Tally.Count(copy.deviceChanges, entry.Key) >= entry.Value);
}

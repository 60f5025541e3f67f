using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// Whom this device believes about the player's profile. Any server keeps copies for him, but its operator may write only into a profile
/// that is at home there.
/// </summary>
internal static class ProfileTrust
{
    private enum Standing
    {
        Unmet,
        Met,

        /// <summary>The player has tied his account there to a sign-in, so his other devices write copies, too.</summary>
        Linked,
    }

    /// <summary>The one that the player is logged in to.</summary>
    public static string Server => World.Current.Module<PlayerBackend>().Client.ServerFingerprint;

    /// <summary>What the player has done there, not what the server says of it.</summary>
    public static bool IsLinkedHere
    {
        get => Here == Standing.Linked;
        set => Here = value ? Standing.Linked : Standing.Met;
    }

    public static bool MayPatch => IsLinkedHere || UserDBManager.user.Current.homeServer == Server;

    private static string Key => $"server {Server}";

    private static Standing Here
    {
        get => (Standing)World.Current.Preferences.GetInt(Key);
        set
        {
            World.Current.Preferences.SetInt(Key, (int)value);
            World.Current.Preferences.Save();
        }
    }

    /// <summary>
    /// At each login, before anything is believed. Servers known from before copies were signed are taken at their word once, so that nothing
    /// is lost that other devices have written there.
    /// </summary>
    public static void Meet(IPlayFabService service)
    {
        var user = UserDBManager.user.Current;
        var isOldFriend = Here == Standing.Unmet && World.Current.Module<PlayerBackend>().Client.WasServerKnown;
        takesUnsigned.Value = isOldFriend;
        if (isOldFriend && string.IsNullOrEmpty(user.homeServer))
            user.homeServer = Server;
        if (Here == Standing.Unmet)
            IsLinkedHere = isOldFriend && (service.AccountGoogleInfo ?? service.AccountFacebookInfo) is not null;
    }

    /// <summary>A device without a profile has nothing to lose.</summary>
    public static bool Believes(ProfileCopy copy) =>
        !UserDBManager.user.Current.firstInitDone || IsLinkedHere
        || (copy.Signature.Length == 0 ? takesUnsigned.Value : App.Device!.Key.HasSignedKept(copy.Bytes, copy.Signature));

    private static readonly PerWorld<bool> takesUnsigned = new();
}

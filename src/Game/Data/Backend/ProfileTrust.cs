using System.Security.Cryptography;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>
/// Decides which servers and devices this device believes about the player's profile. Any server may keep copies of it, but only the operator
/// of the profile's home server, or of one where the player has linked the account, may change it.
/// </summary>
internal static class ProfileTrust
{
    /// <summary>
    /// A secret that the player's devices leave with the account. If a server with a new certificate knows it, it is the same server as
    /// before. The address can't prove that, since other networks use the same addresses.
    /// </summary>
    public const string MarkKey = "ServerMark";

    private static readonly PerWorld<bool> takesUnsigned = new();

    private static readonly PerWorld<string[]> names = new(static () => []);

    private enum Standing
    {
        Unmet,
        Met,

        /// <summary>The player has linked the account there to a sign-in, so the player's other devices write copies, too.</summary>
        Linked,
    }

    /// <summary>
    /// Whether the player has linked the account on this server. This device remembers it and doesn't take the server's word. Signing out
    /// doesn't end it, since the player's other devices go on writing.
    /// </summary>
    public static bool IsLinkedHere
    {
        get => Here == Standing.Linked;
        set => Here = value ? Standing.Linked : Standing.Met;
    }

    public static bool IsHome => Names.Contains(UserDBManager.user.Current.homeServer);

    public static bool MayPatch => IsLinkedHere || IsHome;

    /// <summary>Certificate of the server that the player is logged in to.</summary>
    public static string Server => World.Current.Module<PlayerBackend>().Client.ServerFingerprint;

    /// <summary>All certificates by which this device knows the server, the present one last.</summary>
    private static IEnumerable<string> Names => names.Value.Where(static name => name != Server).Append(Server);

    private static Standing Here
    {
        get => Names.Max(static name => (Standing)World.Current.Preferences.GetInt(Key(name)));
        set
        {
            World.Current.Preferences.SetInt(Key(Server), (int)value);
            World.Current.Preferences.Save();
        }
    }

    /// <summary>
    /// Call it at each login, before any copy is believed. A server known from before copies were signed is believed once without a signature,
    /// so that nothing is lost that the player's other devices have written there.
    /// </summary>
    /// <param name="mark">What the server has under <see cref="MarkKey"/>; blank for nothing.</param>
    public static void Meet(IPlayFabService service, string mark)
    {
        Recognise(mark);
        var user = UserDBManager.user.Current;
        var isOldFriend = Here == Standing.Unmet && World.Current.Module<PlayerBackend>().Client.WasServerKnown;
        takesUnsigned.Value = isOldFriend;
        if (isOldFriend && string.IsNullOrEmpty(user.homeServer))
            user.homeServer = Server;
        if (Here == Standing.Unmet)
            IsLinkedHere = isOldFriend && (service.AccountGoogleInfo ?? service.AccountFacebookInfo) is not null;
    }

    /// <summary>A player's home is where he began, also once that server has a new certificate.</summary>
    public static void NoteHome(bool isNewPlayer)
    {
        if (isNewPlayer || IsHome)
            UserDBManager.user.Current.homeServer = Server;
    }

    /// <summary>Whether the copy may replace the profile here. A device without a profile believes any: it has nothing to lose.</summary>
    public static bool Believes(ProfileCopy copy) =>
        !UserDBManager.user.Current.firstInitDone || IsLinkedHere || (copy.Signature.Length == 0 ? takesUnsigned.Value : !IsOfOtherDevice(copy));

    public static bool IsOfOtherDevice(ProfileCopy copy) => copy.Signature.Length > 0 && !App.Device!.Key.HasSignedKept(copy.Bytes, copy.Signature);

    /// <summary>How often a profile has had a patch of this server.</summary>
    public static int CountPatches(UserRecord? user, string hash) => Names.Sum(name => Tally.Count(user?.patches, PatchName(name, hash)));

    public static void NotePatch(UserRecord user, string hash) => user.patches = Tally.Add(user.patches, PatchName(Server, hash));

    private static string PatchName(string server, string hash) => $"{Short(server)}/{Short(hash)}";

    private static string Short(string hash) => hash[..Math.Min(hash.Length, 16)];

    private static string Key(string server) => $"server {server}";

    private static void Recognise(string mark)
    {
        if (mark.Length == 0)
        {
            mark = Convert.ToHexString(RandomNumberGenerator.GetBytes(16));
            // Another device may write its mark first. Then that one holds, and this device learns it at the next login.
            World.Current.Module<PlayerBackend>().Client.ChangeUserData([new UserDataChange(MarkKey, mark, Former: "")], static _ => { });
        }

        var (preferences, key) = (World.Current.Preferences, $"mark {UserDataChange.NameOf(mark)}");
        names.Value = preferences.GetString(key).Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (names.Value.Contains(Server))
            return;

        preferences.SetString(key, string.Join(' ', Names));
        preferences.Save();
    }
}

using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>
/// Settles at a login which profile holds: the one on this device or the account's copy on the backend. What loses isn't lost: progress of
/// its own is kept in a file.
/// </summary>
public static class ProfileRestore
{
    /// <summary>The copy that was sound at the last login.</summary>
    public const string LastGoodKey = UserDBManager.PROFILE_KEY + "Last";

    /// <summary>One that couldn't be read, for whoever may repair it.</summary>
    public const string DamagedKey = UserDBManager.PROFILE_KEY + "Damaged";

    /// <summary>
    /// Needs the player's database. Also applies the operator's patch, which for a new player waits for
    /// <see cref="ApplyWaitingPatch"/>, and ends <see cref="UserDBManager.checkingUserProfileOnServer"/>.
    /// </summary>
    /// <param name="userData">What <see cref="IPlayFabService.LoadUserData"/> gave; never call this without an answer.</param>
    /// <returns>Whether this is a new player, who gets what everybody starts with.</returns>
    public static bool Settle(IReadOnlyDictionary<string, UserDataValue> userData, IPlayFabService service)
    {
        var backend = World.Current.Module<PlayerBackend>();
        var account = backend.AccountId ?? throw new InvalidOperationException("Nobody is logged in.");
        DropProfileOfOldAccount(account);
        ProfileTrust.Meet(service, Find(ProfileTrust.MarkKey));

        var (text, lastGood) = (Find(UserDBManager.PROFILE_KEY), Find(LastGoodKey));
        (backend.OtherProfile, backend.TakenPatch) = (null, null);
        var copy = Restore(text, out var isRestored);
        if (copy == null && text.Length > 0)
        {
            Log.Error($"The profile's copy on the backend is damaged, or not this player's work. It is kept there as {DamagedKey}; the newer one of the last good copy and the profile on this device takes its place.");
            backend.Client.SetUserData(DamagedKey, text, isPublic: false, _ => { });
            Restore(lastGood, out _);
            UserDBManager.WasDamaged = true;
        }
        else if (text != lastGood)
        {
            backend.Client.SetUserData(LastGoodKey, text, isPublic: false, _ => { });
        }

        var user = UserDBManager.user.Current;
        // Whoever was stopped before he got his first things gets them now, also when the backend has a copy already.
        var isNewPlayer = !user.firstInitDone;
        if (isNewPlayer || ProfileTrust.IsHome)
            user.homeServer = ProfileTrust.Server;
        var patch = backend.OtherProfile is not null ? "" : FindNewPatch(Find(UserDBManager.FROM_ADMIN_KEY), copy);
        backend.WaitingPatch = isNewPlayer ? patch : "";
        if (!isNewPlayer)
            ApplyPatch(patch);
        if (!isNewPlayer)
        {
            // Whoever was stopped in the first training, or on the first walk through the lobby, begins it anew.
            user.isBattleTutorialFinished |= HasFought(user);
            user.isMetaTutorialFinished |= user.totalGamePlayCount > 0;
        }

        user.firstLaunch = false;
        user.playFabId = account;
        user.Save();

        backend.Uploaded = copy?.Bytes;
        backend.UploadedName = UserDataChange.NameOf(text);
        UserDBManager.checkingUserProfileOnServer = false;
        if (backend.OtherProfile is not null)
            return false;

        backend.ProfileAccount = account;
        if (backend.TakenPatch is not null || (!isRestored && !isNewPlayer) || copy is { Signature.Length: 0 })
            Upload(copy, service);
        service.SetLocalPlayerStatistic(Statistics.Rating, user.playerRating);
        service.SetLocalPlayerStatistic(Statistics.LeaguePoints, user.playerLigue);
        service.IntroducePlayer();
        return isNewPlayer;

        string Find(string key) => userData.GetValueOrDefault(key)?.Value ?? "";
    }

    /// <summary>Once a new player has his first things: what the operator has set for him holds against them.</summary>
    public static void ApplyWaitingPatch(IPlayFabService service)
    {
        var backend = World.Current.Module<PlayerBackend>();
        if (backend.WaitingPatch.Length == 0)
            return;
        ApplyPatch(backend.WaitingPatch);
        backend.WaitingPatch = "";
        Upload(null, service);
    }

    /// <summary>Tells the player once, as rich text, where progress lies that didn't fit together with what counts. Null when there is none.</summary>
    public static string? DescribeKept(ILocaleService locale)
    {
        var backend = World.Current.Module<PlayerBackend>();
        var file = backend.KeptFile;
        backend.KeptFile = null;
        return file is null ? null : locale.Format("ids_profile_kept", Label.Escape(file));
    }

    /// <summary>Whether the player has gone on with another program since this one wrote last.</summary>
    /// <param name="text">The copy that the backend has.</param>
    internal static bool IsFromElsewhere(string text) => ReadCopy(text) is { } copy && !ProfileOrder.Includes(UserDBManager.user.Current, copy.User);

    /// <summary>The device moves to another account, and its old one will open to nobody who hasn't signed in.</summary>
    internal static void KeepMoved()
    {
        try
        {
            if (UserDBManager.user.Current.totalGamePlayCount > 0)
                KeepAside(UserDBManager.SaveToBytes());
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The old account has it as well.
            Log.Exception(error, "keeping the profile of the old account");
        }
    }

    /// <summary>Whether the player has finished a match or a zombie level, or is from the time before there was a training.</summary>
    private static bool HasFought(UserRecord user) =>
        user.totalGamePlayCount > 0 || !string.IsNullOrEmpty(user.mapsPlayed) || (DBManager.LastVersion > 0 && !DBManager.NeedTutorial);

    /// <summary>Nothing that starts or logs in writes to these files again.</summary>
    private static void KeepAside(byte[] profile)
    {
        var path = Path.Combine(DataFolders.Persistent, "kept", $"profile-{Convert.ToHexStringLower(SHA256.HashData(profile))[..8]}.json.gz");
        if (!File.Exists(path))
            SafeFile.Write(path, profile);
        World.Current.Module<PlayerBackend>().KeptFile = path;
    }

    /// <summary>The device was moved to this account, and the game ended before the old one's profile was gone.</summary>
    private static void DropProfileOfOldAccount(string account)
    {
        var device = UserDBManager.userDevice.Current;
        if (device.movingTo.Length == 0)
            return;

        if (device.movingTo == account)
        {
            Log.Info("This device belongs to another account now; the old one's profile leaves it.");
            KeepMoved();
            UserDBManager.LeaveProfile();
            ProfileTrust.IsLinkedHere = true;
        }

        device.movingTo = "";
        device.Save();
    }

    /// <summary>Takes a copy from the backend when it counts more than the profile here. Null when there is none, or when it is damaged.</summary>
    private static ProfileCopy? Restore(string text, out bool isRestored)
    {
        isRestored = false;
        if (ReadCopy(text) is not { } copy || !ProfileTrust.Believes(copy))
            return null;

        var (backend, here) = (World.Current.Module<PlayerBackend>(), UserDBManager.user.Current);
        var (mine, other) = (ProfileOrder.IdOf(here), ProfileOrder.IdOf(copy.User));
        var counts = ProfileOrder.Compare(here, copy.User);
        if (counts == ProfileOrder.Counts.AskPlayer && (backend.ChosenProfile == mine || backend.ChosenProfile == other))
            counts = backend.ChosenProfile == mine ? ProfileOrder.Counts.Here : ProfileOrder.Counts.There;
        backend.ChosenProfile = null;
        switch (counts)
        {
            case ProfileOrder.Counts.AskPlayer:
                backend.OtherProfile = other;
                return copy;
            case ProfileOrder.Counts.Here:
                // What this device wrote of its own profile is in it, also when nobody counted changes yet.
                var isKnown = ProfileOrder.Includes(here, copy.User) || (mine == other && !ProfileTrust.IsOfOtherDevice(copy));
                if (copy.User.firstInitDone && !isKnown)
                    KeepAside(copy.Bytes);
                return copy;
            default:
                if (here.firstInitDone && !ProfileOrder.Includes(copy.User, here))
                    KeepAside(UserDBManager.SaveToBytes());
                isRestored = UserDBManager.ApplyUserProfile(copy.Bytes);
                return isRestored ? copy : null;
        }
    }

    /// <summary>Null when there is none, or when it is damaged.</summary>
    private static ProfileCopy? ReadCopy(string text)
    {
        if (text.Length == 0)
            return null;

        try
        {
            return ProfileCopy.Read(text);
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or JsonException or InvalidOperationException)
        {
            Log.Error(error.Message);
            return null;
        }
    }

    /// <summary>
    /// Blank when there is none that counts. One that this profile has had more often than the backend's copy comes back from a backup, or
    /// couldn't be cleared before the program was stopped: it only leaves the backend.
    /// </summary>
    private static string FindNewPatch(string text, ProfileCopy? copy)
    {
        if (text.Length == 0 || !ProfileTrust.MayPatch)
            return "";

        var user = UserDBManager.user.Current;
        if (user.appliedPatch == HashOf(text))
            ProfileTrust.NotePatch(user, HashOf(text));
        user.appliedPatch = "";
        if (ProfileTrust.CountPatches(user, HashOf(text)) <= ProfileTrust.CountPatches(copy?.User, HashOf(text)))
            return text;

        World.Current.Module<PlayerBackend>().TakenPatch = text;
        return "";
    }

    private static void ApplyPatch(string text)
    {
        if (text.Length == 0)
            return;

        try
        {
            var patch = UpdateUserData.FromDataField(text);
            UserDBManager.SaveTogether(() =>
            {
                var user = UserDBManager.user.Current;
                patch.ApplyToUser();
                ProfileTrust.NotePatch(user, HashOf(text));
                user.Save();
            });
            World.Current.Module<PlayerBackend>().TakenPatch = text;
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or JsonException)
        {
            Log.Error("UpdateUserData error!");
            Log.Error(error.Message);
        }
    }

    private static string HashOf(string patch) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(patch)));

    /// <summary>At once: until the backend has it, this device alone knows what has been settled.</summary>
    private static void Upload(ProfileCopy? copy, IPlayFabService service)
    {
        var bytes = UserDBManager.SaveToBytes();
        if (World.Current.Module<PlayerBackend>().TakenPatch is null && copy is { Signature.Length: > 0 } && bytes.AsSpan().SequenceEqual(copy.Bytes))
            return;

        UserDBManager.RaiseRevision(null);
        service.SaveUserData(UserDBManager.SaveToBytes());
    }
}

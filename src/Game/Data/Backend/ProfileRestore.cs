using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>
/// Settles at a login which profile holds: the one on this device or the account's copy on the backend. If the loser has progress of its
/// own, it is kept in a file.
/// </summary>
public static class ProfileRestore
{
    /// <summary>The copy that was sound at the last login.</summary>
    public const string LastGoodKey = UserDBManager.PROFILE_KEY + "Last";

    /// <summary>The last copy that couldn't be read, kept so that somebody may repair it.</summary>
    public const string DamagedKey = UserDBManager.PROFILE_KEY + "Damaged";

    /// <summary>
    /// Needs the player's database. Also applies the operator's patch, which for a new player waits for
    /// <see cref="ApplyWaitingPatch"/>, and ends <see cref="UserDBManager.checkingUserProfileOnServer"/>.
    /// </summary>
    /// <param name="userData">What <see cref="IPlayFabService.LoadUserData"/> gave; never call this without an answer.</param>
    /// <returns>Whether this is a new player, who gets what everybody starts with.</returns>
    public static bool Settle(IReadOnlyDictionary<string, UserDataValue> userData, IPlayFabService service)
    {
        var (backend, state) = (World.Current.Module<PlayerBackend>(), ProfileState.Current);
        var account = backend.AccountId ?? throw new InvalidOperationException("Nobody is logged in.");
        var (text, lastGood) = (Find(UserDBManager.PROFILE_KEY), Find(LastGoodKey));
        var copy = ReadCopy(text);
        DropProfileOfOldAccount(account, copy);
        ProfileTrust.Meet(service, Find(ProfileTrust.MarkKey));

        backend.TakenPatch = null;
        var (isRestored, other) = (false, (string?)null);
        var isGuest = copy is not null && !ProfileTrust.Believes(copy);
        if (isGuest)
        {
            Log.Info("The profile's copy on the backend was written by another device, and the player hasn't signed in here. It stays as it is.");
            copy = null;
        }
        else if (copy is not null && TryTakeUp(copy, out isRestored, out other))
        {
            if (text != lastGood)
                backend.Client.SetUserData(LastGoodKey, text, isPublic: false, _ => { });
        }
        else if (text.Length > 0)
        {
            Log.Error($"The profile's copy on the backend is damaged. It is kept there as {DamagedKey}; the newer one of the last good copy and the profile on this device takes its place.");
            backend.Client.SetUserData(DamagedKey, text, isPublic: false, _ => { });
            copy = null;
            if (ReadCopy(lastGood) is { } good && ProfileTrust.Believes(good))
                TryTakeUp(good, out _, out other);
            UserDBManager.WasDamaged = true;
        }

        var user = UserDBManager.user.Current;
        // A new player may have been stopped before the first things were handed out. They are due now, even if the backend has a copy
        // already.
        var isNewPlayer = !user.firstInitDone;
        if (isNewPlayer || ProfileTrust.IsHome)
            user.homeServer = ProfileTrust.Server;
        var patch = other is not null ? "" : FindNewPatch(Find(UserDBManager.FROM_ADMIN_KEY), copy);
        backend.WaitingPatch = isNewPlayer ? patch : "";
        if (!isNewPlayer)
            ApplyPatch(patch);
        if (!isNewPlayer)
        {
            // A player who was stopped in the first training, or on the first walk through the lobby, begins it anew.
            user.isBattleTutorialFinished |= HasFought(user);
            user.isMetaTutorialFinished |= user.totalGamePlayCount > 0;
        }

        user.firstLaunch = false;
        user.playFabId = account;
        user.Save();

        backend.Uploaded = copy?.Bytes;
        backend.UploadedName = UserDataChange.NameOf(text);
        if (other is not null)
        {
            state.Ask(other);
            return false;
        }

        state.Settle(isGuest);
        if (backend.TakenPatch is not null || (!isRestored && !isNewPlayer) || copy is { Signature.Length: 0 })
            Upload(copy, service);
        service.SetLocalPlayerStatistic(Statistics.Rating, user.playerRating);
        service.SetLocalPlayerStatistic(Statistics.LeaguePoints, user.playerLigue);
        service.IntroducePlayer();
        return isNewPlayer;

        string Find(string key) => userData.GetValueOrDefault(key)?.Value ?? "";
    }

    /// <summary>Call it once a new player has the first things, so that they don't overwrite what the operator has set.</summary>
    public static void ApplyWaitingPatch(IPlayFabService service)
    {
        var backend = World.Current.Module<PlayerBackend>();
        if (backend.WaitingPatch.Length == 0)
            return;
        ApplyPatch(backend.WaitingPatch);
        backend.WaitingPatch = "";
        Upload(null, service);
    }

    /// <summary>Whether the player has gone on with another program since this one wrote last.</summary>
    /// <param name="text">The copy that the backend has.</param>
    internal static bool IsFromElsewhere(string text) => ReadCopy(text) is { } copy && !ProfileOrder.IsBuiltOn(UserDBManager.user.Current, copy.User);

    /// <summary>Whether a copy is one of the profile on this device.</summary>
    internal static bool IsOfThisProfile(string text) => IsOfThisProfile(ReadCopy(text));

    /// <summary>
    /// The device moves to another account. Keeps the old account's profile in a file, since the player may be unable to sign in there
    /// again.
    /// </summary>
    internal static void KeepMoved(UserRecord? next = null)
    {
        try
        {
            var user = UserDBManager.user.Current;
            if (!ProfileLoss.Between(user, next ?? new UserRecord()).IsNothing)
                KeepAside(UserDBManager.SaveToBytes(), user, next ?? new UserRecord(), isFromHere: true);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            // The move goes on without the file: the old account still has its copy on the backend.
            Log.Exception(error, "keeping the profile of the old account");
        }
    }

    private static bool IsOfThisProfile(ProfileCopy? copy) =>
        copy is not null && ProfileOrder.IdOf(copy.User) is { Length: > 0 } id && id == ProfileOrder.IdOf(UserDBManager.user.Current);

    /// <summary>Whether the player has finished a match or a zombie level, or began before there was a training.</summary>
    private static bool HasFought(UserRecord user) =>
        user.totalGamePlayCount > 0 || !string.IsNullOrEmpty(user.mapsPlayed) || (DBManager.LastVersion > 0 && !DBManager.NeedTutorial);

    /// <summary>Keeps the losing copy in a file. No later start or login writes to it again.</summary>
    /// <param name="profile">The losing copy.</param>
    /// <param name="loser">The player's record in the losing copy.</param>
    /// <param name="winner">The player's record in the winning copy.</param>
    /// <param name="isFromHere">The losing copy was the profile on this device, not the backend's.</param>
    private static void KeepAside(byte[] profile, UserRecord loser, UserRecord winner, bool isFromHere)
    {
        var path = Path.Combine(DataFolders.Persistent, "kept", $"profile-{Convert.ToHexStringLower(SHA256.HashData(profile))[..8]}.json.gz");
        if (!File.Exists(path))
            SafeFile.Write(path, profile);
        KeptCopies.Add(new KeptCopy(path, ProfileLoss.Between(loser, winner), isFromHere));
    }

    /// <summary>
    /// Finishes a move to this account that was cut short: the old account's profile is still on this device, and leaves it now. Where the
    /// new account has a copy of the same profile, it stays, and the copies are compared as at any login.
    /// </summary>
    private static void DropProfileOfOldAccount(string account, ProfileCopy? copy)
    {
        var device = UserDBManager.userDevice.Current;
        if (device.movingTo.Length == 0)
            return;

        if (device.movingTo == account)
        {
            if (!IsOfThisProfile(copy))
            {
                Log.Info("This device belongs to another account now; the old one's profile leaves it.");
                KeepMoved(copy?.User);
                UserDBManager.LeaveProfile();
            }

            ProfileTrust.IsLinkedHere = true;
        }

        device.movingTo = "";
        device.Save();
    }

    /// <summary>Takes a copy from the backend when it counts more than the profile here. False when it is damaged.</summary>
    /// <param name="copy">A copy that <see cref="ProfileTrust"/> believes.</param>
    /// <param name="isRestored">The copy has taken the place of the profile here.</param>
    /// <param name="otherProfile">The copy's id when it is another profile and the player has to choose; null otherwise.</param>
    private static bool TryTakeUp(ProfileCopy copy, out bool isRestored, out string? otherProfile)
    {
        (isRestored, otherProfile) = (false, null);
        var here = UserDBManager.user.Current;
        var (mine, other) = (ProfileOrder.IdOf(here), ProfileOrder.IdOf(copy.User));
        var counts = ProfileOrder.Compare(here, copy.User);
        var choice = ProfileState.Current.TakeChoice();
        if (counts == ProfileOrder.Counts.AskPlayer && (choice == mine || choice == other))
            counts = choice == mine ? ProfileOrder.Counts.Here : ProfileOrder.Counts.There;
        switch (counts)
        {
            case ProfileOrder.Counts.AskPlayer:
                otherProfile = other;
                return true;
            case ProfileOrder.Counts.Here:
                // Copies from before changes were counted can't show what they were built on. One that this device wrote itself is part of
                // the profile here.
                var isKnown = ProfileOrder.IsBuiltOn(here, copy.User)
                    || (mine == other && string.IsNullOrEmpty(copy.User.deviceChanges) && !ProfileTrust.IsOfOtherDevice(copy));
                if (copy.User.firstInitDone && !isKnown)
                    KeepAside(copy.Bytes, copy.User, here, isFromHere: false);
                return true;
            default:
                if (here.firstInitDone && !ProfileOrder.IsBuiltOn(copy.User, here))
                    KeepAside(UserDBManager.SaveToBytes(), here, copy.User, isFromHere: true);
                return isRestored = UserDBManager.ApplyUserProfile(copy.Bytes);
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
    /// The operator's patch, if this profile still has to get it; otherwise blank. When this profile has had the patch more often than the
    /// backend's copy, the program was stopped before the upload could remove it there, or the backend was restored from a backup. Then the
    /// patch isn't applied again, only removed.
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

    /// <summary>Uploads without the usual delay: until the backend has the profile, only this device knows what was settled.</summary>
    private static void Upload(ProfileCopy? copy, IPlayFabService service)
    {
        var bytes = UserDBManager.SaveToBytes();
        if (World.Current.Module<PlayerBackend>().TakenPatch is null && copy is { Signature.Length: > 0 } && bytes.AsSpan().SequenceEqual(copy.Bytes))
            return;

        UserDBManager.RaiseRevision(null);
        service.SaveUserData(UserDBManager.SaveToBytes());
    }
}

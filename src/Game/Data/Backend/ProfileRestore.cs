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

    /// <summary>Whose game lives after a login.</summary>
    private enum Outcome
    {
        /// <summary>The one on this device goes on, and the backend gets it.</summary>
        Here,

        /// <summary>The backend's copy has taken its place.</summary>
        There,

        /// <summary>Both, each in its place: another device wrote the copy, and nothing shows that it is the player's.</summary>
        Both,

        /// <summary>They are two different profiles, and the player has to choose.</summary>
        Undecided,
    }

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
        var text = Find(UserDBManager.PROFILE_KEY);
        var copy = ReadCopy(text);
        DropProfileOfOldAccount(account, copy);
        ProfileTrust.Meet(service, Find(ProfileTrust.MarkKey));

        var found = FindWhoseGameLives(text, copy, Find(LastGoodKey));
        backend.Uploaded = found.Copy?.Bytes;
        backend.UploadedName = UserDataChange.NameOf(text);
        // A new player may have been stopped before the first things were handed out. They are due now, even if the backend has a copy
        // already.
        var isNewPlayer = !UserDBManager.user.Current.firstInitDone;
        ProfileTrust.NoteHome(isNewPlayer);
        TakePatch(found.Outcome == Outcome.Undecided ? "" : Find(UserDBManager.FROM_ADMIN_KEY), found.Copy, isNewPlayer);
        NoteLogin(account, isNewPlayer);
        if (found.Outcome == Outcome.Undecided)
        {
            ProfileState.Current.Ask(found.OtherProfile);
            return false;
        }

        ProfileState.Current.Settle(isGuest: found.Outcome == Outcome.Both);
        if (backend.TakenPatch is not null || (found.Outcome != Outcome.There && !isNewPlayer) || found.Copy is { Signature.Length: 0 })
            Upload(found.Copy, service);
        Introduce(service);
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

    /// <param name="text">What the backend has; blank for nothing.</param>
    /// <param name="copy">The same as a copy; null when it is damaged.</param>
    /// <param name="lastGood">The copy that was sound at the last login.</param>
    private static Finding FindWhoseGameLives(string text, ProfileCopy? copy, string lastGood)
    {
        if (text.Length == 0)
            return new Finding(Outcome.Here);
        if (copy is not null && !ProfileTrust.Believes(copy))
        {
            Log.Info("The profile's copy on the backend was written by another device, and the player hasn't signed in here. It stays as it is.");
            return new Finding(Outcome.Both);
        }

        if (copy is null || Compare(copy) is not { } found)
            return ReplaceDamaged(text, lastGood);
        if (text != lastGood)
            World.Current.Module<PlayerBackend>().Client.SetUserData(LastGoodKey, text, isPublic: false, static _ => { });
        return found;
    }

    /// <summary>Lets the copy or the profile here live, and keeps what the other has of its own.</summary>
    /// <param name="copy">A copy that <see cref="ProfileTrust"/> believes.</param>
    /// <returns>Null when the copy should live, but is damaged.</returns>
    private static Finding? Compare(ProfileCopy copy)
    {
        var here = UserDBManager.user.Current;
        switch (AskWhoCounts(here, copy.User))
        {
            case ProfileOrder.Counts.AskPlayer:
                return new Finding(Outcome.Undecided, copy, ProfileOrder.IdOf(copy.User));
            case ProfileOrder.Counts.Here:
                if (copy.User.firstInitDone && !IsPartOf(here, copy))
                    KeepAside(copy.Bytes, copy.User, here, isFromHere: false);
                return new Finding(Outcome.Here, copy);
            default:
                if (here.firstInitDone && !ProfileOrder.IsBuiltOn(copy.User, here))
                    KeepAside(UserDBManager.SaveToBytes(), here, copy.User, isFromHere: true);
                return UserDBManager.ApplyUserProfile(copy.Bytes) ? new Finding(Outcome.There, copy) : null;
        }
    }

    /// <summary>Between two different profiles the player's choice counts, once it is made.</summary>
    private static ProfileOrder.Counts AskWhoCounts(UserRecord here, UserRecord there)
    {
        var (counts, choice) = (ProfileOrder.Compare(here, there), ProfileState.Current.TakeChoice());
        if (counts != ProfileOrder.Counts.AskPlayer)
            return counts;
        return choice == ProfileOrder.IdOf(here) ? ProfileOrder.Counts.Here
            : choice == ProfileOrder.IdOf(there) ? ProfileOrder.Counts.There
            : ProfileOrder.Counts.AskPlayer;
    }

    /// <summary>
    /// Whether the profile here has all that the copy has. Copies from before changes were counted can't show what they were built on: one that
    /// this device wrote itself is part of the profile here.
    /// </summary>
    private static bool IsPartOf(UserRecord here, ProfileCopy copy) => ProfileOrder.IsBuiltOn(here, copy.User)
        || (ProfileOrder.IdOf(here) == ProfileOrder.IdOf(copy.User) && string.IsNullOrEmpty(copy.User.deviceChanges) && !ProfileTrust.IsOfOtherDevice(copy));

    /// <summary>The newer one of the last good copy and the profile here lives, and takes the damaged copy's place.</summary>
    private static Finding ReplaceDamaged(string text, string lastGood)
    {
        Log.Error($"The profile's copy on the backend is damaged. It is kept there as {DamagedKey}; the newer one of the last good copy and the profile on this device takes its place.");
        World.Current.Module<PlayerBackend>().Client.SetUserData(DamagedKey, text, isPublic: false, static _ => { });
        UserDBManager.WasDamaged = true;
        var found = ReadCopy(lastGood) is { } good && ProfileTrust.Believes(good) ? Compare(good) : null;
        // Whichever lives is on this device now, and the backend has yet to get it.
        return found is { Outcome: Outcome.Undecided } ? found with { Copy = null } : new Finding(Outcome.Here);
    }

    /// <summary>Notes on the profile that it is the account's now, and where the player stands in it.</summary>
    private static void NoteLogin(string account, bool isNewPlayer)
    {
        var user = UserDBManager.user.Current;
        if (!isNewPlayer)
        {
            // A player who was stopped in the first training, or on the first walk through the lobby, begins it anew.
            user.isBattleTutorialFinished |= HasFought(user);
            user.isMetaTutorialFinished |= user.totalGamePlayCount > 0;
        }

        user.firstLaunch = false;
        user.playFabId = account;
        user.Save();
    }

    private static void Introduce(IPlayFabService service)
    {
        var user = UserDBManager.user.Current;
        service.SetLocalPlayerStatistic(Statistics.Rating, user.playerRating);
        service.SetLocalPlayerStatistic(Statistics.LeaguePoints, user.playerLigue);
        service.IntroducePlayer();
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

    /// <summary>Gives the profile what the operator has set for it. A new player gets it after the first things.</summary>
    private static void TakePatch(string text, ProfileCopy? copy, bool isNewPlayer)
    {
        var backend = World.Current.Module<PlayerBackend>();
        backend.TakenPatch = null;
        var patch = FindNewPatch(text, copy);
        backend.WaitingPatch = isNewPlayer ? patch : "";
        if (!isNewPlayer)
            ApplyPatch(patch);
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

    /// <param name="Copy">The backend's copy, if it is sound and this player's.</param>
    /// <param name="OtherProfile">The id of the profile that the player has to choose or not.</param>
    private sealed record Finding(Outcome Outcome, ProfileCopy? Copy = null, string OtherProfile = "");
}

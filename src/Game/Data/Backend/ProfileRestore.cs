using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>
/// Settles at a login which profile holds: the one on this device or the account's copy on the backend. The newer of two
/// copies of one profile is kept. Between two different profiles the account's own wins, so that neither gets into the
/// other's account.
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
        ProfileTrust.Meet(service);

        var text = userData.GetValueOrDefault(UserDBManager.PROFILE_KEY)?.Value ?? "";
        var lastGood = userData.GetValueOrDefault(LastGoodKey)?.Value ?? "";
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
        var patch = userData.GetValueOrDefault(UserDBManager.FROM_ADMIN_KEY)?.Value ?? "";
        backend.WaitingPatch = isNewPlayer ? patch : "";
        if (isNewPlayer)
            user.homeServer = ProfileTrust.Server;
        var isPatched = !isNewPlayer && ApplyPatch(patch);
        if (!isNewPlayer && (copy != null || !DBManager.NeedTutorial))
        {
            user.isBattleTutorialFinished = true;
            // Whoever was stopped on his first walk through the lobby begins it anew.
            user.isMetaTutorialFinished |= user.totalGamePlayCount > 0;
        }

        user.firstLaunch = false;
        user.playFabId = account;
        user.Save();

        backend.Uploaded = copy?.Bytes;
        backend.ProfileAccount = account;
        UserDBManager.checkingUserProfileOnServer = false;
        if (isPatched || (!isRestored && !isNewPlayer) || copy is { Signature.Length: 0 })
            Upload(copy, service);
        if (isPatched)
            service.DeleteUpdateData(ForgetPatch);
        service.SetLocalPlayerStatistic(Statistics.Rating, user.playerRating);
        service.SetLocalPlayerStatistic(Statistics.LeaguePoints, user.playerLigue);
        service.IntroducePlayer();
        return isNewPlayer;
    }

    /// <summary>Once a new player has his first things: what the operator has set for him holds against them.</summary>
    public static void ApplyWaitingPatch(IPlayFabService service)
    {
        var backend = World.Current.Module<PlayerBackend>();
        var patch = backend.WaitingPatch;
        backend.WaitingPatch = "";
        if (!ApplyPatch(patch))
            return;

        Upload(null, service);
        service.DeleteUpdateData(ForgetPatch);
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
            UserDBManager.StartNewProfile();
        }

        device.movingTo = "";
        device.Save();
    }

    /// <summary>Takes a copy from the backend unless the profile here is newer. Null when there is none, or when it is damaged.</summary>
    private static ProfileCopy? Restore(string text, out bool isRestored)
    {
        isRestored = false;
        if (ReadCopy(text) is not { } copy || !ProfileTrust.Believes(copy))
            return null;
        if (IsNewerHere(copy))
            return copy;
        isRestored = UserDBManager.ApplyUserProfile(copy.Bytes);
        return isRestored ? copy : null;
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

    private static bool IsNewerHere(ProfileCopy copy)
    {
        var user = UserDBManager.user.Current;
        if (user.profileId != copy.ProfileId || user.revision < copy.Revision)
            return false;

        if (user.revision > copy.Revision)
            Log.Info("The profile on this device is newer than its copy on the backend, so it stays.");
        return true;
    }

    /// <summary>True when a patch holds now. One that couldn't be cleared after it was applied isn't applied again.</summary>
    private static bool ApplyPatch(string text)
    {
        if (text.Length == 0 || !ProfileTrust.MayPatch)
            return false;

        var user = UserDBManager.user.Current;
        var hash = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
        if (user.appliedPatch == hash)
            return true;

        try
        {
            var patch = UpdateUserData.FromDataField(text);
            UserDBManager.SaveTogether(() =>
            {
                patch.ApplyToUser();
                user.appliedPatch = hash;
                user.Save();
            });
            return true;
        }
        catch (Exception error) when (error is FormatException or InvalidDataException or JsonException)
        {
            Log.Error("UpdateUserData error!");
            Log.Error(error.Message);
            return false;
        }
    }

    /// <summary>At once, and before the patch is cleared: a patch must be in the copy when it leaves the backend.</summary>
    private static void Upload(ProfileCopy? copy, IPlayFabService service)
    {
        var bytes = UserDBManager.SaveToBytes();
        if (copy is { Signature.Length: > 0 } && bytes.AsSpan().SequenceEqual(copy.Bytes))
            return;

        UserDBManager.RaiseRevision(null);
        service.SaveUserData(UserDBManager.SaveToBytes());
    }

    private static void ForgetPatch()
    {
        if (!UserDBManager.WasInited)
            return;
        UserDBManager.user.Current.appliedPatch = "";
        UserDBManager.user.Current.Save();
    }
}

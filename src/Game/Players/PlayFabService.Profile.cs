using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Players;

// The profile's copy on the backend, and what others may see of it.
public sealed partial class PlayFabService
{
    private const float LongestPause = 60;

    private bool isUploading;
    private float pause;
    private double nextUpload;

    public bool AccountInfoLoaded { get; private set; }

    public void SaveUserData(byte[] bytes)
    {
        // Changes that can't be uploaded now go with the next copy.
        if (!Backend.MayUpload || isUploading || World.Clock.RealNow < nextUpload)
            UserDBManager.NeedSaveToServer = true;
        else if (!Backend.Has(bytes))
            Upload(bytes);
    }

    public void LoadUserData(Action<IReadOnlyDictionary<string, UserDataValue>?> callback)
    {
        if (!Backend.IsLoggedIn || !TryGetPlayFabId(out var id))
        {
            callback(null);
            return;
        }

        Client.GetAccountInfo(id, answer =>
        {
            if (ValueOrLog(answer) is not { } account)
            {
                callback(null);
                return;
            }

            AccountFacebookInfo = account.FindLink(FacebookProvider);
            AccountGoogleInfo = account.FindLink(GoogleProvider);
            AccountInfoLoaded = true;
            Client.GetUserData(id, [UserDBManager.PROFILE_KEY, ProfileRestore.LastGoodKey, UserDBManager.FROM_ADMIN_KEY, ProfileTrust.MarkKey], data => callback(ValueOrLog(data)));
        });
    }

    public void LookElsewhere(Action callback)
    {
        if (!Backend.MayUpload || Backend.AccountId is not { } account)
        {
            callback();
            return;
        }

        Client.GetUserData(account, [UserDBManager.PROFILE_KEY], answer =>
        {
            if (answer.Value is { } data && Backend.MayUpload && Backend.AccountId == account
                && ProfileRestore.IsFromElsewhere(data.GetValueOrDefault(UserDBManager.PROFILE_KEY)?.Value ?? ""))
                ProfileState.Current.Leave();
            callback();
        });
    }

    public void DeleteUserData(Action<Done?> callback)
    {
        if (!Backend.IsLoggedIn || ProfileState.Current.Stage == ProfileStage.Elsewhere || !TryGetPlayFabId(out var id))
        {
            callback(null);
            return;
        }

        var text = ProfileCopy.Write(UserDBManager.MakeDeletedProfile(), Device.Key);
        Change(text, [new(ProfileRestore.LastGoodKey, ""), new(ProfileRestore.DamagedKey, ""), new(UserDBManager.PUBLIC_DATA_KEY, "", IsPublic: true)], error =>
        {
            if (error is not null)
            {
                callback(null);
                return;
            }

            SetLocalPlayerStatistic(Statistics.Rating, 0);
            SetLocalPlayerStatistic(Statistics.LeaguePoints, 0);
            // An account is never without a name.
            Client.UpdateDisplayName($"Player_{id[..6]}", answer => ValueOrLog(answer));
            callback(new Done());
        });
    }

    public void GetUserPublicData(string userId, Action<string?, int, PlayerPublicData, BackendError?> callback) =>
        Client.GetAccountInfo(userId, answer =>
        {
            if (!answer.IsSuccess)
            {
                callback(null, -1, default, answer.Error);
                return;
            }

            var name = answer.Value.DisplayName;
            var avatar = AvatarsData.IdOf(answer.Value.AvatarUrl);
            Client.GetUserData(userId, [UserDBManager.PUBLIC_DATA_KEY], data => callback(
                name, avatar, _playerDataService.ParsePlayerPublicData(data.Value?.GetValueOrDefault(UserDBManager.PUBLIC_DATA_KEY)?.Value), data.Error));
        });

    /// <summary>
    /// Uploads the last changes at the end of the program; closing the connection waits for them. It runs here and not when the program is
    /// about to quit, because a player who quits after a match gets the reward for it in between.
    /// </summary>
    protected override void OnDestroy()
    {
        if (UserDBManager.IsSettled)
        {
            UserDBManager.Flush();
            UploadRest(null);
        }

        base.OnDestroy();
    }

    /// <summary>Brings the backend up to date at once.</summary>
    /// <param name="done">Gets null when it is.</param>
    private void UploadRest(Action<BackendError?>? done)
    {
        var bytes = Backend.MayUpload ? UserDBManager.SaveToBytes() : null;
        if (bytes == null || Backend.Has(bytes))
            done?.Invoke(null);
        else
            Upload(bytes, done);
    }

    private void Upload(byte[] bytes, Action<BackendError?>? done = null)
    {
        List<UserDataChange> rest = [new(UserDBManager.PUBLIC_DATA_KEY, _playerDataService.CurrentPlayerPublicDataJson, IsPublic: true)];
        var patch = Backend.TakenPatch;
        if (patch is not null)
            rest.Add(new(UserDBManager.FROM_ADMIN_KEY, "", UserDataChange.NameOf(patch)));
        Backend.TakenPatch = null;
        Change(ProfileCopy.Write(bytes, Device.Key), rest, error =>
        {
            if (error is null)
                Backend.Uploaded = bytes;
            else
                Backend.TakenPatch ??= patch;
            done?.Invoke(error);
        });
    }

    /// <summary>
    /// Uploads a copy in place of the one that this program knows on the backend. If another one is there, nothing is uploaded.
    /// </summary>
    /// <param name="rest">Other data to change in the same step.</param>
    private void Change(string copy, IEnumerable<UserDataChange> rest, Action<BackendError?> done)
    {
        isUploading = true;
        var (former, name) = (Backend.UploadedName, UserDataChange.NameOf(copy));
        // Set the name now: the next upload may begin before this one is answered.
        Backend.UploadedName = name;
        Client.ChangeUserData([new(UserDBManager.PROFILE_KEY, copy, former), .. rest], answer =>
        {
            isUploading = false;
            if (answer.IsSuccess)
            {
                pause = 0;
                done(null);
                return;
            }

            if (Backend.UploadedName == name)
                Backend.UploadedName = former;
            UserDBManager.NeedSaveToServer = true;
            pause = Math.Clamp(pause * 2, 2, LongestPause);
            nextUpload = World.Clock.RealNow + pause;
            if (answer.Error.Code != BackendErrorCode.HasChanged)
            {
                LogError("The profile could not be uploaded: {0}. It is tried again.", answer.Error);
                done(answer.Error);
                return;
            }

            LookElsewhere(() =>
            {
                // The other copy may be this program's own, if its answer got lost. In any case the next login compares.
                ProfileState.Current.Doubt();
                done(answer.Error);
            });
        });
    }
}

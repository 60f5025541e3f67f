using Sixfold.Engine;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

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
        // What can't go now goes with the next copy.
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
            Client.GetUserData(id, [UserDBManager.PROFILE_KEY, ProfileRestore.LastGoodKey, UserDBManager.FROM_ADMIN_KEY], data => callback(ValueOrLog(data)));
        });
    }

    public void DeleteUserData(Action<Done?> callback)
    {
        if (!Backend.IsLoggedIn || !TryGetPlayFabId(out var id))
        {
            callback(null);
            return;
        }

        SetLocalPlayerStatistic(Statistics.Rating, 0);
        SetLocalPlayerStatistic(Statistics.LeaguePoints, 0);
        // An account is never without a name.
        Client.UpdateDisplayName($"Player_{id[..6]}", answer => ValueOrLog(answer));
        // The one that counts comes last: as long as it is there, nothing is lost.
        ClearAll(new[] { ProfileRestore.LastGoodKey, ProfileRestore.DamagedKey, UserDBManager.PROFILE_KEY }, callback);
    }

    public void DeleteUpdateData(Action? successCallback) => Clear(UserDBManager.FROM_ADMIN_KEY, () =>
    {
        Log("DeleteUpdateData");
        successCallback?.Invoke();
    });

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
    /// The last changes go out with the end of the program; closing the connection waits for them. Not when it is about to quit: whoever goes
    /// then is still paid for his match.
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
        isUploading = true;
        Client.SetUserData(UserDBManager.PROFILE_KEY, ProfileCopy.Write(bytes, Device.Key), isPublic: false, answer =>
        {
            isUploading = false;
            if (answer.IsSuccess)
            {
                Backend.Uploaded = bytes;
                pause = 0;
                done?.Invoke(null);
                return;
            }

            UserDBManager.NeedSaveToServer = true;
            pause = Math.Clamp(pause * 2, 2, LongestPause);
            nextUpload = World.Clock.RealNow + pause;
            LogError("The profile could not be uploaded: {0}. It is tried again.", answer.Error);
            done?.Invoke(answer.Error);
        });
        Client.SetUserData(UserDBManager.PUBLIC_DATA_KEY, _playerDataService.CurrentPlayerPublicDataJson, isPublic: true, answer => ValueOrLog(answer));
    }

    private void ClearAll(ArraySegment<string> keys, Action<Done?> callback) => Client.SetUserData(keys[0], "", isPublic: false, answer =>
    {
        if (ValueOrLog(answer) is null || keys.Count == 1)
            callback(answer.Value);
        else
            ClearAll(keys[1..], callback);
    });

    private void Clear(string key, Action? successCallback)
    {
        if (!Backend.IsLoggedIn)
            return;

        Client.SetUserData(key, "", isPublic: false, answer =>
        {
            if (ValueOrLog(answer) != null)
                successCallback?.Invoke();
        });
    }
}

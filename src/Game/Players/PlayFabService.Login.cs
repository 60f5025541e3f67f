using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Players;

// The device's key is the login: the player types nothing.
public sealed partial class PlayFabService
{
    /// <summary>A little less than the seven days for which the server takes a token.</summary>
    private static readonly TimeSpan TokenLifetime = TimeSpan.FromDays(6.9);

    private (string Text, DateTime Time)? token;

    /// <remarks>Null also once it has run out, as while the machine slept. Then the player is logged in anew.</remarks>
    public string? PhotonAuthToken => token is var (text, time) && DateTime.UtcNow - time < TokenLifetime ? text : null;

    private static DeviceIdentity Device => App.Device ?? throw new InvalidOperationException("The device has no key.");

    /// <summary>
    /// The ids by which servers from before devices had keys know the player. They are secrets, so only those servers get them.
    /// </summary>
    private string[] FormerLogins => Device.IsFormerLogin && Client.WasServerKnown ? [Device.Id + applicationSettings.game_prefix, Device.Id] : [];

    public void LoginPlayFab(Action<LoginAnswer?> callback)
    {
        ProfileState.Current.LogIn();
        // Another server may have taken the last one's place, and would refuse its token.
        token = null;
        LoginWithDevice(callback, createAccount: false);
    }

    public void LinkDeviceID(Action? successCallback, Action<BackendError>? errorCallback) =>
        Client.LinkDevice(Device.Key, force: true, FormerLogins, answer =>
        {
            if (answer.IsSuccess)
            {
                successCallback?.Invoke();
                return;
            }

            LogWarning("Something went wrong with link your device.  :(");
            LogDebugInformation(answer.Error);
            errorCallback?.Invoke(answer.Error);
        });

    private void LoginWithDevice(Action<LoginAnswer?> callback, bool createAccount) =>
        Client.LoginWithDevice(Device.Key, createAccount, answer =>
        {
            if (answer.IsSuccess)
            {
                CompleteLogin(answer.Value, callback);
            }
            else if (answer.Error.Code == BackendErrorCode.AccountNotFound && !createAccount)
            {
                LoginAsFormerPlayer(callback, orElse: () => LoginWithDevice(callback, createAccount: true));
            }
            else
            {
                LogWarning("Something went wrong with your first login your device.  :(");
                LogDebugInformation(answer.Error);
                callback(null);
            }
        });

    /// <summary>Looks for an account from before devices had keys, under each of the two ids that it may have.</summary>
    private void LoginAsFormerPlayer(Action<LoginAnswer?> callback, Action orElse)
    {
        if (FormerLogins is [var deviceId, var customId])
            Client.LoginWithDeviceId(deviceId, former => TakeFormerAccount(former, callback, tryNext: () =>
                Client.LoginWithCustomId(customId, older => TakeFormerAccount(older, callback, orElse))));
        else
            orElse();
    }

    /// <summary>Gives an account from before devices had keys this device's key.</summary>
    /// <param name="tryNext">Called when there is no such account.</param>
    private void TakeFormerAccount(BackendResult<LoginAnswer> answer, Action<LoginAnswer?> callback, Action tryNext)
    {
        if (answer.IsSuccess)
        {
            LinkDeviceID(() => CompleteLogin(answer.Value, callback), _ => CompleteLogin(answer.Value, callback));
        }
        else if (answer.Error.Code == BackendErrorCode.AccountNotFound)
        {
            tryNext();
        }
        else
        {
            LogWarning("Something went wrong with your first API call.  :(");
            LogDebugInformation(answer.Error);
            callback(null);
        }
    }

    private void CompleteLogin(LoginAnswer login, Action<LoginAnswer?> callback)
    {
        Backend.AccountId = login.PlayerId;
        Platforms.Push.Backend = Client;
        pushNotificationsService.InitializeNotifications();
        callback(login);
        Client.GetRealtimeToken(answer =>
        {
            if (ValueOrLog(answer) is not { } credentials)
                return;
            token = (credentials.Token, DateTime.UtcNow);
            OnRealtimeToken?.Invoke(credentials);
        });
    }

    private void LogDebugInformation(BackendError error)
    {
        LogError("Here's some debug information:");
        LogError("{0}", error);
    }
}

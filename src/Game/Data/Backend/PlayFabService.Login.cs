using Sixfold.Game.Core;
using Sixfold.Game.Services;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

// The device is the login: nobody types anything.
public sealed partial class PlayFabService
{
    private const float SecondsBetweenReturns = 10;

    public string? PhotonAuthToken { get; private set; }

    /// <summary>A secret, like the device's id in it.</summary>
    private string LoginDeviceId =>
        (_gameSettings.useForceRandomDeviceId ? _gameSettings.forceRandomDeviceId : App.DeviceId) + applicationSettings.game_prefix;

    public void LoginPlayFab(Action<LoginAnswer?> callback)
    {
        Backend.ProfileAccount = null;
        LoginWithDeviceId(callback, createAccount: false);
    }

    public void LinkDeviceID(Action? successCallback, Action<BackendError>? errorCallback) =>
        Client.LinkDeviceId(LoginDeviceId, force: true, answer =>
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

    private void LoginWithDeviceId(Action<LoginAnswer?> callback, bool createAccount) =>
        Client.LoginWithDeviceId(LoginDeviceId, createAccount, answer =>
        {
            if (answer.IsSuccess)
            {
                CompleteLogin(answer.Value, callback);
            }
            else if (answer.Error.Code == BackendErrorCode.AccountNotFound && !createAccount)
            {
                LoginWithCustomId(callback);
            }
            else
            {
                LogWarning("Something went wrong with your first login your device.  :(");
                LogDebugInformation(answer.Error);
                callback(null);
            }
        });

    /// <summary>Finds the account of a device that was known by another kind of id, and makes a new one when there is none.</summary>
    private void LoginWithCustomId(Action<LoginAnswer?> callback) =>
        Client.LoginWithCustomId(App.DeviceId, create: false, answer =>
        {
            if (answer.IsSuccess)
            {
                LinkDeviceID(() => CompleteLogin(answer.Value, callback), _ => CompleteLogin(answer.Value, callback));
            }
            else if (answer.Error.Code == BackendErrorCode.AccountNotFound)
            {
                LoginWithDeviceId(callback, createAccount: true);
            }
            else
            {
                LogWarning("Something went wrong with your first API call.  :(");
                LogDebugInformation(answer.Error);
                callback(null);
            }
        });

    private void CompleteLogin(LoginAnswer login, Action<LoginAnswer?> callback)
    {
        Backend.AccountId = login.PlayerId;
        Backend.IsMoving = false;
        Platforms.Push.Backend = Client;
        pushNotificationsService.InitializeNotifications();
        callback(login);
        Client.GetRealtimeToken(answer =>
        {
            if (ValueOrLog(answer) is not { } credentials)
                return;
            PhotonAuthToken = credentials.Token;
            chatService.Connect(credentials);
        });
    }

    /// <summary>Back to the account that the profile belongs to, after the session ran out or a move to another one failed.</summary>
    private void ReturnToOwnAccount() => Client.LoginWithDeviceId(LoginDeviceId, create: false, answer =>
    {
        if (ValueOrLog(answer) != null)
            Backend.IsMoving = false;
        else if (Backend.IsMoving)
            Scheduler.After(SecondsBetweenReturns, ReturnToOwnAccount);
    });

    private void LogDebugInformation(BackendError error)
    {
        LogError("Here's some debug information:");
        LogError("{0}", error);
    }
}

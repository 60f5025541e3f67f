using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Players;

// Links of the account to sign-ins elsewhere, and the move of this device to another account.
public sealed partial class PlayFabService
{
    private const string GoogleProvider = "google";
    private const string FacebookProvider = "facebook";

    private IdentityAnswer? signedIn;

    public IdentityLink? AccountFacebookInfo { get; private set; }

    public IdentityLink? AccountGoogleInfo { get; private set; }

    public IEnumerator LinkGoogleAccount(Action<Done?> callback, bool forceLink = false) => LinkAccount(GoogleProvider, callback, forceLink);

    public IEnumerator LinkFacebookAccount(Action<Done?> callback, bool forceLink = false) => LinkAccount(FacebookProvider, callback, forceLink);

    public IEnumerator UnlinkGoogleAccount(Action<Done?> callback) => UnlinkAccount(GoogleProvider, callback);

    public IEnumerator UnlinkFacebookAccount(Action<Done?> callback) => UnlinkAccount(FacebookProvider, callback);

    public void LinkToGoogleAccount(Action<bool, BackendError?> callback, string targetId) => MoveDevice(GoogleProvider, create: true, callback);

    public void LinkToFacebookAccount(Action<bool, BackendError?> callback, string targetId) => MoveDevice(FacebookProvider, create: false, callback);

    private static AccountType TypeOf(string provider) => provider == GoogleProvider ? AccountType.Google : AccountType.Facebook;

    private IEnumerator LinkAccount(string provider, Action<Done?> callback, bool forceLink)
    {
        var isAnswered = false;
        SignIn(provider, _ => isAnswered = true);
        while (!isAnswered)
            yield return null;
        if (signedIn is not { } identity || !TryGetPlayFabId(out var myId))
        {
            callback(null);
            yield break;
        }

        Client.LinkIdentity(provider, identity.Code, forceLink, answer =>
        {
            if (answer.IsSuccess)
            {
                ProfileTrust.IsLinkedHere = true;
                // The account is linked now, so copies of the player's other devices count: the next login compares.
                if (ProfileState.Current.Stage == ProfileStage.Guest)
                    ProfileState.Current.Doubt();
                SetLink(provider, new IdentityLink(provider, identity.IdentityId, identity.Name), () => callback(answer.Value));
            }
            else if (answer.Error.Code == BackendErrorCode.LinkedToOtherAccount)
            {
                OfferChoice(identity, myId, callback);
            }
            else
            {
                LogError("{0}", answer.Error);
                callback(null);
            }
        });
    }

    private IEnumerator UnlinkAccount(string provider, Action<Done?> callback)
    {
        BackendResult<Done>? answer = null;
        Client.UnlinkIdentity(provider, result => answer = result);
        signedIn = null;
        while (answer == null)
            yield return null;
        if (ValueOrLog(answer.Value) is { } done)
            SetLink(provider, null, () => callback(done));
        else
            callback(null);
    }

    /// <summary>The sign-in belongs to another account already: lets the player decide which of the two this device keeps.</summary>
    private void OfferChoice(IdentityAnswer identity, string myId, Action<Done?> callback) =>
        Client.FindIdentityOwners(identity.Provider, [identity.IdentityId], answer =>
        {
            if (ValueOrLog(answer)?.FirstOrDefault() is not { } owner)
            {
                callback(null);
                return;
            }

            GetUserPublicData(owner.PlayerId, (name, avatar, data, error) =>
            {
                if (error != null)
                {
                    LogError("{0}", error);
                    callback(null);
                    return;
                }

                callback(new Done());
                ShowChoice(myId, [TypeOf(identity.Provider), owner.PlayerId, name ?? "", avatar, data, identity.Name]);
            });
        });

    public void ChooseProfile(Action<bool> callback)
    {
        if (Backend.AccountId is not { } account)
        {
            callback(false);
            return;
        }

        GetUserPublicData(account, (name, avatar, data, error) =>
        {
            if (error is null)
                ShowChoice(account, [AccountType.Custom, account, name ?? "", avatar, data], ProfileState.Current.Choose);
            callback(error is null);
        });
    }

    /// <summary>Asks nobody whom a match has taken out of the lobby meanwhile: it would lie over the fight.</summary>
    /// <param name="choose">
    /// Called with whether the player chose the other profile. Without it the device moves to the chosen account.
    /// </param>
    private void ShowChoice(string myId, object[] other, Action<bool>? choose = null)
    {
        if (SceneIds.KeepsProgressToItsEnd(World.ActiveScene.Name))
            return;
        object[] mine = [AccountType.Custom, myId, _playerDataService.PlayerName, _playerDataService.PlayerAvatarID, _playerDataService.CurrentPlayerPublicData];
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ChooseAccountDialog, data: choose is null ? new object[] { mine, other } : [mine, other, choose]));
    }

    /// <summary>
    /// From the login on, the client speaks for the other account: nothing of this profile may go there. The account is
    /// noted first: the next login finds out whether the device has arrived there, and then this profile has to go.
    /// </summary>
    private void MoveDevice(string provider, bool create, Action<bool, BackendError?> callback)
    {
        if (!TryGetPlayFabId(out var myId))
        {
            LogError("current id not found!");
            callback(false, null);
            return;
        }

        if (signedIn?.Provider == provider)
            Move(signedIn);
        else
            SignIn(provider, identity =>
            {
                if (identity != null)
                    Move(identity);
                else
                    callback(false, null);
            });

        // First upload what was earned in the old account, or it would be gone with the profile.
        void Move(IdentityAnswer identity) => UploadRest(failure =>
        {
            if (failure != null)
            {
                callback(false, failure);
                return;
            }

            ProfileState.Current.Move();
            Client.LoginWithIdentity(provider, identity.Code, create, answer =>
            {
                if (ValueOrLog(answer) is { } login)
                {
                    LinkMovedDevice(myId, login.PlayerId, callback);
                    return;
                }

                // It has run out: the next try begins with another.
                if (answer.Error?.Code == BackendErrorCode.WrongCredentials)
                    signedIn = null;
                ProfileState.Current.StayPut();
                callback(false, answer.Error);
            });
        });
    }

    private void LinkMovedDevice(string myId, string newId, Action<bool, BackendError?> callback)
    {
        NoteMove(newId);
        LinkDeviceID(
            () =>
            {
                // Kept until now: after a failed try the player may try again without signing in anew.
                signedIn = null;
                ProfileTrust.IsLinkedHere = true;
                Log("This device has moved from the account {0} to {1}.", myId, newId);
                Client.GetUserData(newId, [UserDBManager.PROFILE_KEY], data =>
                {
                    if (data.Value is null || ProfileRestore.IsOfThisProfile(data.Value.GetValueOrDefault(UserDBManager.PROFILE_KEY)?.Value ?? ""))
                        Arrive();
                    callback(true, null);
                });
            },
            error =>
            {
                ProfileState.Current.StayPut();
                callback(false, error);
            });
    }

    /// <summary>The account has a copy of this same profile, or may have one: the next login compares the two.</summary>
    private void Arrive()
    {
        Backend.Uploaded = null;
        ProfileState.Current.Arrive();
    }

    private static void NoteMove(string account)
    {
        if (!UserDBManager.WasInited)
            return;
        UserDBManager.userDevice.Current.movingTo = account;
        UserDBManager.userDevice.Current.Save();
    }

    private void SignIn(string provider, Action<IdentityAnswer?> done)
    {
        signedIn = null;
        Platforms.SignIn.SignIn(Client, provider, identity =>
        {
            signedIn = identity;
            Log(identity == null ? "Canceled" : $"Welcome: {identity.Name}!");
            done(identity);
        });
    }

    private void SetLink(string provider, IdentityLink? link, Action answer)
    {
        if (provider == GoogleProvider)
            AccountGoogleInfo = link;
        else
            AccountFacebookInfo = link;
        answer();
        Dispatch(provider == GoogleProvider ? NotificationType.OnLinkGLAccountUpdate : NotificationType.OnLinkFBAccountUpdate);
    }
}

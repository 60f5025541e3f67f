using System.Collections;
using Sixfold.Game.Core;
using Sixfold.Online;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Data;

/// <summary>
/// The player backend: login, profile copy, statistics, friends and links. Every callback comes exactly once; without a
/// login it comes within the call, otherwise in a later frame. Null stands for a failed request.
/// </summary>
public interface IPlayFabService : IService
{
    void LoginPlayFab(Action<LoginAnswer?> callback);

    /// <summary>
    /// The server answers, and the player can go into its rooms. While it is false the player fights bots; once the server is back, or another
    /// in its place, the game logs in again by itself.
    /// </summary>
    bool IsOnline { get; }

    /// <summary>Null before the first login.</summary>
    string? PlayFabId { get; }

    /// <summary>Always null: the avatar is an id of the player's profile.</summary>
    string? AvatarUrl { get; }

    string? RemoteAppVersion { get; }

    /// <summary>The server is too old for this program, as the last <see cref="IsNewVersionAvaliable"/> has shown.</summary>
    bool IsServerOlder { get; }

    /// <summary>A secret. Opens rooms, chat and voice. Null until the login has brought it.</summary>
    string? PhotonAuthToken { get; }

    /// <summary>After each login: the token has come, with the id that it is for.</summary>
    event Action<Credentials>? OnRealtimeToken;

    bool AccountInfoLoaded { get; }

    /// <summary>Null while the account has no such link.</summary>
    IdentityLink? AccountFacebookInfo { get; }

    /// <inheritdoc cref="AccountFacebookInfo"/>
    IdentityLink? AccountGoogleInfo { get; }

    /// <summary>
    /// Reads the profile copy and the operator's patch for <see cref="ProfileRestore"/>. Null means that nothing is known:
    /// ask again, and don't take the player for a new one.
    /// </summary>
    void LoadUserData(Action<IReadOnlyDictionary<string, UserDataValue>?> callback);

    /// <summary>Uploads the profile copy, unless it belongs to another account or is what the backend has already.</summary>
    void SaveUserData(byte[] bytes);

    /// <summary>
    /// Looks whether the player has gone on with another program since this one was last in touch with the backend. Then nothing is
    /// uploaded until he comes back.
    /// </summary>
    void LookElsewhere(Action callback);

    /// <summary>
    /// Puts an empty profile in the place of the account's copies, and takes its name and its places in leaderboards away. The account stays,
    /// and the player's other devices follow. This one keeps its profile until <see cref="UserDBManager.StartNewProfile"/>. It fails when the
    /// player went on elsewhere.
    /// </summary>
    void DeleteUserData(Action<Done?> callback);

    void IsNewVersionAvaliable(Action<bool> callback);

    /// <summary>Sets the name that others see. Null when it is set, or else why not.</summary>
    void SetPlayerName(string name, Action<BackendError?> callback);

    /// <summary>The name under which others know a player; null without one.</summary>
    void GetPlayerName(string playerId, Action<string?, BackendError?> callback);

    void UpdatePlayerAvatar(int avatarId);

    /// <summary>After a login on a server that the player may be new to: gives it the player's picture and friends.</summary>
    void IntroducePlayer();

    /// <param name="maxResult">0 for 50.</param>
    /// <param name="startPosition">From 0.</param>
    void GetStatistic(string statisticName, Action<IReadOnlyList<LeaderboardRow>?> callback, int maxResult = 0, int startPosition = 0);

    /// <summary>The 50 rows around the player.</summary>
    void GetLeaguePlayerStatistic(string statisticName, Action<IReadOnlyList<LeaderboardRow>?> callback);

    /// <summary>The player's own row.</summary>
    void GetLocalPlayerStatistic(string statisticName, Action<LeaderboardRow?> callback);

    /// <param name="maxResult">0 for 50.</param>
    void GetFriendsStatistic(string statisticName, Action<IReadOnlyList<LeaderboardRow>?> callback, int maxResult = 0);

    /// <summary>The player's own row among the player's friends.</summary>
    void GetFriendLocalPlayerStatistic(string statisticName, Action<LeaderboardRow?> callback);

    void SetLocalPlayerStatistic(string statisticName, int value);

    /// <summary>Null also when nobody has this name.</summary>
    void GetAccountInfoByNickname(string nickname, Action<AccountInfo?> callback);

    /// <summary>Another player's name, avatar (-1 for none) and public data.</summary>
    void GetUserPublicData(string userId, Action<string?, int, PlayerPublicData, BackendError?> callback);

    void AddFriend(string playfabID, Action<Done?>? callback = null);

    void RemoveFriend(string playfabID, Action<Done?>? callback = null);

    void GetFriendsList(Action<IReadOnlyList<FriendInfo>?> callback);

    /// <summary>
    /// Links the account to one the player signs in to. When another account has that link already, the player is asked to
    /// choose between the two. Run the steps as a routine.
    /// </summary>
    IEnumerator LinkGoogleAccount(Action<Done?> callback, bool forceLink = false);

    /// <summary>Makes this device belong to the account that is linked to the player's sign-in. Reload the game after a success.</summary>
    /// <param name="callback">
    /// True only when the device has changed hands. False without an error when the player cancelled.
    /// </param>
    void LinkToGoogleAccount(Action<bool, BackendError?> callback, string targetId);

    /// <summary>
    /// Lets the player choose between this device's profile and the one that the account has. The next login carries out the choice.
    /// </summary>
    /// <param name="callback">True when the player is being asked.</param>
    void ChooseProfile(Action<bool> callback);

    /// <summary>Run the steps as a routine.</summary>
    IEnumerator UnlinkGoogleAccount(Action<Done?> callback);

    /// <inheritdoc cref="LinkGoogleAccount"/>
    IEnumerator LinkFacebookAccount(Action<Done?> callback, bool forceLink = false);

    /// <inheritdoc cref="LinkToGoogleAccount"/>
    void LinkToFacebookAccount(Action<bool, BackendError?> callback, string targetId);

    /// <inheritdoc cref="UnlinkGoogleAccount"/>
    IEnumerator UnlinkFacebookAccount(Action<Done?> callback);

    /// <summary>Makes this device log in to the account that is logged in now.</summary>
    void LinkDeviceID(Action? successCallback, Action<BackendError>? errorCallback);
}

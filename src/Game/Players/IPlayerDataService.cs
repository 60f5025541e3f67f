using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Parties;

namespace Sixfold.Game.Players;

/// <summary>
/// The player's money, items, progress and friends. Needs the player's database, but for <see cref="PlayerName"/>.
/// Setters save at once; what is added saves only with autoSave.
/// </summary>
public interface IPlayerDataService : IService
{
    /// <summary>The layout of the controls on the screen; null when the stored one can't be read.</summary>
    VirtualControlCompleteParams[]? InputSettings { get; }

    /// <summary>
    /// Starts the game anew without the profile on this device, which then comes from the backend. If the backend lacks part of the
    /// profile, it stays here.
    /// </summary>
    void ReloadGame();

    PlayerPublicData CurrentPlayerPublicData { get; }

    string CurrentPlayerPublicDataJson { get; }

    /// <summary>What is missing or can't be read counts as 0.</summary>
    PlayerPublicData ParsePlayerPublicData(string? data);

    int Rank { get; }

    int Rating { get; }

    int SoftCurrency { get; }

    int HardCurrency { get; }

    int KeysCurrency { get; }

    /// <summary>Empty while no profile is loaded.</summary>
    string PlayerName { get; set; }

    int PlayerAvatarID { get; set; }

    int LigueScore { get; }

    int GamePlayCount { get; set; }

    void AddGamePlayCount(int value, bool autoSave);

    /// <summary>Kills by weapon id. Assign it to change it.</summary>
    Dictionary<int, int> WeaponsKills { get; set; }

    void AddWeaponsKills(Dictionary<int, int>? value, bool autoSave);

    /// <param name="weaponUpgradeId">The id of the weapon, not of its level, whatever the name says.</param>
    void AddWeaponKill(int weaponUpgradeId, bool autoSave);

    /// <summary>Null outside a party.</summary>
    TeamLobby? CurrentTeamLobby { get; }

    void DeleteTeamLobby(TeamLobby? deletedLobby, bool fromGameEnd);

    FriendStatus GetFriendStatus(string? friendID);

    /// <summary>Asks a player for friendship. False when that was done already or the list is full.</summary>
    bool TryAddFriend(string? friendID, string friendName, int friendAvaId);

    /// <summary>Accepts another player's request. When the list is full, the player is told so and the request waits on.</summary>
    void AcceptFriend(string friendId, string friendName, int friendAvaId);

    void AddFriend(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null);

    void RemoveFriend(string? friendID);

    /// <param name="status">None keeps the status of a known friend.</param>
    /// <param name="friendAvaId">-1 keeps the avatar.</param>
    void UpdateFriendData(string? friendID, FriendStatus status, string friendName, int friendAvaId, bool autoSave, Action<UserFriendRecord>? extraDataAction = null);

    int HeadshotsCount { get; set; }

    void AddHeadshotsCount(int value, bool autoSave);

    int KillsCount { get; set; }

    void AddKillsCount(int value, bool autoSave);

    int DeathsCount { get; set; }

    void AddDeathsCount(int value, bool autoSave);

    int WinsCount { get; set; }

    void AddWinsCount(int value, bool autoSave);

    int LooseCount { get; set; }

    void AddLooseCount(int value, bool autoSave);

    /// <summary>Seconds.</summary>
    long PlayTime { get; set; }

    void AddPlayTime(long value, bool autoSave);

    List<BattleSeasonRewardsTakenInfo> BattleSeasonsRewardsTakenInfo { get; }

    void AddTakenReward(int level, int pos);

    /// <summary>Something shown about the player changed. A new handler is also called at once.</summary>
    event PlayerDataHandler playerDataBinding;

    /// <summary>Raises the season's level to what its kills have earned.</summary>
    void CheckSeasonLevel();

    void AddNewSeasonLevel(int level);

    void AddSeasonKill();

    void AddSeasonPremium();

    void AddSeasonPremiumPlus();

    void AddCurrency(MoneyType type, int count);

    /// <summary>Ask <see cref="IsEnoughResources"/> first: the balance has no floor here.</summary>
    void RemoveCurrency(MoneyType type, int count);

    void AddRating(int value);

    void AddLigueScore(int value);

    void RemoveRating(int value);

    /// <summary>
    /// Whether the player can pay. If not, and <paramref name="showAlert"/> is set, the player is offered the missing money. Takes no
    /// money.
    /// </summary>
    /// <param name="callback">
    /// With <paramref name="showAlert"/>, called with true once the money is there: at once, or after the player bought it.
    /// Not called when he declines or the purchase fails.
    /// </param>
    bool IsEnoughResources(MoneyType type, int cost, bool showAlert, Action<bool>? callback = null);

    void ChangeInputSettings(VirtualControlCompleteParams[] newSettings);
}

using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Players;

/// <summary>
/// The player's money, items and progress. Needs the player's database, but for <see cref="PlayerName"/>.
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

    /// <summary>
    /// The game starts anew. Whoever holds the player in a search or a party lets him go: a match that was found would interrupt the boot, and after it
    /// the player may have another profile.
    /// </summary>
    event Action? Reloading;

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

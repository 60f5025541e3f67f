namespace Sixfold.Game.Data;

/// <summary>
/// The player's profile. There is one, with the id 1. Code that changes a field also saves the record; the packed texts have members that read and
/// write them.
/// </summary>
public sealed partial class UserRecord : WriteableDBRecord
{
    [DBField("isBattleTutorialFinished", 0, true, "False", true)] public bool isBattleTutorialFinished;
    [DBField("isMetaTutorialFinished", 0, true, "False", true)] public bool isMetaTutorialFinished;
    [DBField("playerName", 0, true, "", true)] public string? playerName;
    [DBField("playerAvatarID", 0, true, "0", true)] public int playerAvatarID;
    [DBField("playerNameChanged", 0, true, "False", true)] public bool playerNameChanged;

    /// <summary>The player chose the name, instead of getting one at random. False also when that is unknown.</summary>
    [DBField("isNameChosen")] public bool isNameChosen;

    /// <summary>Cash.</summary>
    [DBField("softCurrency", 0, true, "0", true)] public int softCurrency;

    [DBField("goldCurrency", 0, true, "0", true)] public int goldCurrency;
    [DBField("keysCurrency", 0, true, "0", true)] public int keysCurrency;

    /// <summary>From 1 to <see cref="PlayerRankTable.LastSharedRank"/>. Those above follow from the rating: ask <see cref="UserTable.Rank"/>.</summary>
    [DBField("playerRank", 0, true, "1", true)] public int playerRank;

    /// <summary>A higher rank was reached in a match and not celebrated yet.</summary>
    [DBField("is_new_rank")] public bool is_new_rank;

    [DBField("playerRating", 0, true, "0", true)] public int playerRating;
    [DBField("playerLigue", 0, true, "", true)] public int playerLigue;

    /// <summary>A higher league was reached and not celebrated yet.</summary>
    [DBField("is_new_league")] public bool is_new_league;

    /// <summary>Kills by weapon id: "12=5;40=1;".</summary>
    [DBField("weaponsKills", 0, true, "", true)] public string? weaponsKills;

    [DBField("totalHeadshotsCount", 0, true, "0", true)] public int totalHeadshotsCount;
    [DBField("totalKillsCount", 0, true, "0", true)] public int totalKillsCount;
    [DBField("totalDeathsCount", 0, true, "0", true)] public int totalDeathsCount;
    [DBField("totalWinsCount", 0, true, "0", true)] public int totalWinsCount;
    [DBField("totalLooseCount", 0, true, "0", true)] public int totalLooseCount;
    [DBField("totalGamePlayCount", 0, true, "0", true)] public int totalGamePlayCount;

    /// <summary>How the player has fought of late, from -100 to 100; 0 at first.</summary>
    [DBField("form", 0, true, "0", true)] public int form;

    /// <summary>Seconds.</summary>
    [DBField("totalPlayTime", 0, true, "0", true)] public long totalPlayTime;

    /// <summary>The player has got what everybody starts with.</summary>
    [DBField("firstInitDone", 0, true, "False", true)] public bool firstInitDone;

    [DBField("firstInitInventoryDone", 0, true, "False", true)] public bool firstInitInventoryDone;
    [DBField("firstInitWeaponsDone", 0, true, "True", true)] public bool firstInitWeaponsDone;
    [DBField("launchCount", 0, true, "0", true)] public int launchCount;
    [DBField("firstInitVersion", 0, true, "", true)] public string? firstInitVersion;
    [DBField("tableCreateTime")] public DateTime tableCreateTime;
    [DBField("isRateGame", 0, true, "False", true)] public bool isRateGame;
    [DBField("isShowRateDialog", 0, true, "False", true)] public bool isShowRateDialog;

    /// <summary>The data was changed by something other than the game.</summary>
    [DBField("flag1", 0, true, "True", true)] public bool isLocalBan;

    [DBField("flag2", 0, true, "True", true)] public bool isServerBan;

    /// <summary>The backend account that the profile belongs to.</summary>
    [DBField("playFabId", 0, true, "", true)] public string? playFabId;

    /// <summary>The server on which the profile began, by its fingerprint. Its operator may patch it.</summary>
    [DBField("homeServer")] public string? homeServer;

    [DBField("profileWasCheckedOnServer", 0, true, "", true)] public bool profileWasCheckedOnServer;

    /// <summary>A consumable's id, not an item's.</summary>
    [DBField("idMedKitSlot", 0, true, "0", true)] public int idMedKitSlot;

    /// <inheritdoc cref="idMedKitSlot"/>
    [DBField("idAdrenalineSlot", 0, true, "0", true)] public int idAdrenalineSlot;

    // Equipped weapon levels by weapon class.
    [DBField("idWeaponUpgradeSlot0", 0, true, "0", true)] public int idWeaponUpgradeSlot0;
    [DBField("idWeaponUpgradeSlot1", 0, true, "0", true)] public int idWeaponUpgradeSlot1;
    [DBField("idWeaponUpgradeSlot2", 0, true, "0", true)] public int idWeaponUpgradeSlot2;
    [DBField("idWeaponUpgradeSlot3", 0, true, "0", true)] public int idWeaponUpgradeSlot3;
    [DBField("idWeaponUpgradeSlot4", 0, true, "0", true)] public int idWeaponUpgradeSlot4;
    [DBField("idWeaponUpgradeSlot5", 0, true, "0", true)] public int idWeaponUpgradeSlot5;
    [DBField("idWeaponUpgradeSlot6", 0, true, "0", true)] public int idWeaponUpgradeSlot6;

    /// <summary>What the character in the lobby holds.</summary>
    [DBField("idWeaponToLobbyDraw")] public int idWeaponLobbyDraw = 15;

    [DBField("idWeaponGrenadeUpgradeSlot0", 0, true, "0", true)] public int idWeaponGrenadeUpgradeSlot0;
    [DBField("idWeaponGrenadeUpgradeSlot1", 0, true, "0", true)] public int idWeaponGrenadeUpgradeSlot1;

    // Equipped items by armour class.
    [DBField("idArmorSlot0", 0, true, "0", true)] public int idArmorSlot0;
    [DBField("idArmorSlot1", 0, true, "0", true)] public int idArmorSlot1;
    [DBField("idArmorSlot2", 0, true, "0", true)] public int idArmorSlot2;

    /// <summary>When the last daily reward was taken, UTC.</summary>
    [DBField("lastLoginDate")] public DateTime lastLoginDate;

    [DBField("currentDayForReward")] public int currentDayForReward;
    [DBField("currentCycleDailyrewards")] public int currentCycleDailyrewards;
    [DBField("firstLobbyLaunched", 0, true, "False", true)] public bool firstLobbyLaunched;
    [DBField("firstLaunch", 0, true, "False", true)] public bool firstLaunch;
    [DBField("vipStatus", 0, true, "False", true)] public bool vipStatus;
    [DBField("dayVIPStatus")] public int dayVIPStatus;
    [DBField("primeStatus", 0, true, "False", true)] public bool primeStatus;
    [DBField("primeBought", 0, true, "False", true)] public bool primeBought;

    /// <summary>Real money was paid.</summary>
    [DBField("wasPayment", 0, true, "False", true)] public bool wasPayment;

    /// <summary>The store's last purchases whose goods are in this profile, so that none is delivered twice: one number after the other, each followed by ";".</summary>
    [DBField("deliveredPurchases")] public string? deliveredPurchases;

    // JSON lists that their settings read and write.
    [DBField("boughtOffers", 0, true, "", true)] public string? boughtOffers;
    [DBField("boughtSkills", 0, true, "", true)] public string? boughtSkills;
    [DBField("mapsPlayed", 0, true, "", true)] public string? mapsPlayed;

    // Ticks in decimal.
    [DBField("doubleArmorStartTime", 0, true, "", true)] public string? doubleArmorStartTime;
    [DBField("doubleArmorDuration", 0, true, "", true)] public string? doubleArmorDuration;
    [DBField("doubleDamageShots")] public int doubleDamageShots;

    /// <summary>A <see cref="DoubleTapAction"/>.</summary>
    [DBField("doubleTapAction")] public int doubleTapAction;

    [DBField("battle_season_kills", 0, true, "0", true)] public int battle_season_kills;
    [DBField("battle_season_level", 0, true, "1", true)] public int battle_season_level;

    /// <summary>A level of the season was reached and not shown yet.</summary>
    [DBField("is_new_season_level")] public bool is_new_season_level;

    /// <summary>A <see cref="BattleSeasonRewardsTakenInfo"/> for each level, each followed by "_".</summary>
    [DBField("season_item_taken")] public string? season_items_taken;

    [DBField("season_vip_status", 0, true, "False", true)] public bool season_vip_status;
    [DBField("season_vip_plus_status", 0, true, "False", true)] public bool season_vip_plus_status;

    /// <summary>The layout of the controls on the screen, as JSON.</summary>
    [DBField("virtual_control_settings", 0, true, "", true)] public string? virtual_control_settings;

    // Equipped skins by skin class.
    [DBField("idMaskSlot0", 0, true, "0", true)] public int idMaskSlot0;
    [DBField("idCostumeSlot1", 0, true, "0", true)] public int idCostumeSlot1;
    [DBField("idInsigniaSlot2", 0, true, "0", true)] public int idInsigniaSlot2;
    [DBField("idGlovesSlot3", 0, true, "0", true)] public int idGlovesSlot3;
    [DBField("idTshirtsSlot4", 0, true, "0", true)] public int idTshirtsSlot4;
    [DBField("idPantsSlot5", 0, true, "0", true)] public int idPantsSlot5;
    [DBField("idGlassesSlot6", 0, true, "0", true)] public int idGlassesSlot6;

    /// <summary>Items unlocked and not looked at yet: "101;205".</summary>
    [DBField("unlockedItemsList", 0, true, "", true)] public string? unlockedItemsList;

    /// <summary>Made with the profile and kept for its life, so that copies of two different profiles are never taken for one.</summary>
    [DBField("profileId")] public string? profileId;

    /// <summary>How often the player has deleted this profile and begun anew.</summary>
    [DBField("deletions")] public int deletions;

    /// <summary>Rises by one with the profile's changes. That of an older program is a time in milliseconds.</summary>
    [DBField("revision")] public long revision;

    /// <summary>A <see cref="Tally"/> of changes by the device that made them. It tells whether one copy was built on another.</summary>
    [DBField("deviceChanges")] public string? deviceChanges;

    /// <summary>A <see cref="Tally"/> of matches, and of zombie levels won, by the device on which they were fought.</summary>
    [DBField("deviceMatches")] public string? deviceMatches;

    /// <summary>A <see cref="Tally"/> of the operators' patches that are in this profile, each by its server and hash.</summary>
    [DBField("patches")] public string? patches;

    /// <summary>Only in older profiles: hash of a patch that was applied while the backend still had it.</summary>
    [DBField("appliedPatch")] public string? appliedPatch;

    /// <summary>The player changed the picture's size in this run.</summary>
    public bool is_resolution_change;

    /// <summary>A match has ended for the player here. The caller saves the record.</summary>
    public void NoteMatch() => deviceMatches = Tally.Add(deviceMatches, UserDeviceTable.Place);
}

using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Match;

/// <summary>
/// What a match knows of one participant, player or bot. Every client has a copy of every record. The client that controls the participant
/// changes the record and sends it whole with <see cref="BaseGameMode.SyncGameInfo"/>.
/// </summary>
public sealed partial class PlayerGameInfo
{
    /// <summary>One of each class. Every client makes them, so more would hold it up.</summary>
    private const int MostWeapons = (int)WeaponClass.Count;

    /// <summary>A player's actor number; below 0 for a bot.</summary>
    public int id;

    public string? name;

    /// <summary>0 or 1.</summary>
    public int team;

    public bool vip;
    public int rank = 1;
    public int avatarId;

    /// <summary>Seconds since the program's start at which the record was made. Not sent.</summary>
    public double startPlayTime;

    /// <summary>Network id of the participant's character; 0 while there is none.</summary>
    public int photonViewId;

    /// <summary>
    /// The player's backend id; null for bots. A bot that stands in for a player who left keeps it, so that the player gets the record back after
    /// a return.
    /// </summary>
    public string? playfabId;

    /// <summary>What <see cref="id"/> becomes everywhere once the record is sent; 0 for no change.</summary>
    public int newId;

    /// <summary>Catalogue ids, 0 for an empty slot.</summary>
    public readonly List<int> idWeaponUpgrades = [];

    /// <inheritdoc cref="idWeaponUpgrades"/>
    public readonly List<int> idWeaponGrenadeUpgrades = [];

    /// <summary>Charms by weapon upgrade.</summary>
    public readonly Dictionary<int, int> weaponsCharmsDict = [];

    /// <summary>Weapon skins by weapon.</summary>
    public readonly Dictionary<int, int> weaponsSkinsDict = [];

    /// <summary>
    /// What the participant wears; 0 for nothing. The character itself is dressed by messages of its own, from the client that controls it.
    /// </summary>
    public int TshirtSkinID, GlassesSkinID, PantsSkinID, GlovesSkinID, MaskSkinID;

    /// <summary>Worn instead of all single pieces. Not sent with the record but with the character.</summary>
    public int CostumeID;

    /// <summary>This bot made the first kill of the match.</summary>
    public bool firstBlood;

    /// <summary>Chosen at the end of the match, as <see cref="Match.BattleTitle.Say"/> reads it; null before.</summary>
    public string? BattleTitle, BattleTitleDescription;

    /// <summary>Change of the league score after a win or a draw.</summary>
    public int addLeagueOnWin;

    /// <summary>The change shown after a loss: 0 or below.</summary>
    public int removeLeagueOnLoose;

    /// <summary>League score at the start of the match.</summary>
    public int leagueScores;

    /// <summary>What the participant had already done when the local player came, or came back. Not sent.</summary>
    internal (int Kills, int Deaths) Before;

    /// <summary>How often the participant can have died, as far as this client knows. Not sent.</summary>
    internal LifePace Deaths;

    /// <summary>Kills by weapon upgrade.</summary>
    public Dictionary<int, int> killWeapons { get; } = [];

    public int killCount { get; private set; }

    public int deathCount { get; private set; }

    public int assistKillCount { get; private set; }

    public int headshotCount { get; private set; }

    /// <summary>No mode counts these.</summary>
    public int pointCaptureCount { get; private set; }

    public int Score => (killCount + pointCaptureCount) * 100 + assistKillCount * 50;

    /// <summary>Kills since the last death. Assists don't count, or a first kill after one would be announced as a double kill.</summary>
    public int perLifeKillCount { get; private set; }

    /// <summary>Kills and assists that the weapon's glow shows. Not sent.</summary>
    public int weaponFXKillCount { get; private set; }

    public int firstKillCount { get; private set; }

    public int doubleKillCount { get; private set; }

    public int tripleKillCount { get; private set; }

    public int quadKillCount { get; private set; }

    public int rampageKillCount { get; private set; }

    public int knifeKillCount { get; private set; }

    public int grenadeKillCount { get; private set; }

    /// <summary>Levels gained in this match on the season's usual track.</summary>
    public int BattleSeasonLevelUp { get; private set; }

    /// <summary>Not sent.</summary>
    public int BattleSeasonPremiumLevelUp { get; private set; }

    /// <summary>Not sent.</summary>
    public int BattleSeasonPremiumPlusLevelUp { get; private set; }

    public bool IsBot => id < 0;

    /// <summary>A bot that doesn't stand in for a player.</summary>
    internal bool IsPlainBot => IsBot && string.IsNullOrEmpty(playfabId);

    /// <summary>The player has left, and a bot plays on with the record.</summary>
    internal bool HasLeft => IsBot && !IsPlainBot;

    /// <summary>
    /// Which head the participant has, the same on every client and another in the next match. Players always have the first, and so have bots
    /// that stand in for one.
    /// </summary>
    public int HeadNumber => IsPlainBot ? avatarId * 5 - id : 0;

    /// <summary>What the carried weapons cost together.</summary>
    public int TotalInventoryPrice =>
        idWeaponUpgrades.Sum(static upgrade => DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(upgrade)?.itemRecord?.Cost ?? 0);

    /// <summary>The view of the participant's character, or null.</summary>
    public PhotonView? GetPhotonView() => Network.FindView(photonViewId);

    public void FillWeaponsFromObjects(IEnumerable<int> upgrades, IEnumerable<int> grenadeUpgrades)
    {
        idWeaponUpgrades.Clear();
        idWeaponUpgrades.AddRange(upgrades.Take(MostWeapons));
        idWeaponGrenadeUpgrades.Clear();
        idWeaponGrenadeUpgrades.AddRange(grenadeUpgrades.Take(MostWeapons));
    }

    public void AddKill(int idWeaponUpgrade)
    {
        weaponFXKillCount++;
        killCount++;
        perLifeKillCount++;
        killWeapons[idWeaponUpgrade] = killWeapons.GetValueOrDefault(idWeaponUpgrade) + 1;
    }

    public void AddHeadshotKill() => headshotCount++;

    public void AddAssistKillCount()
    {
        assistKillCount++;
        weaponFXKillCount++;
    }

    public void AddDeath()
    {
        weaponFXKillCount = 0;
        perLifeKillCount = 0;
        deathCount++;
    }

    public void ResetWeaponFXKillCount() => weaponFXKillCount = 0;

    /// <summary>Counts the season levels that a match grants; other events change nothing.</summary>
    public void AddBadgeCount(PlayerPlayingEvent playing_event)
    {
        Log.Info($"<color=Cyan>Add Badge count {playing_event}</color>");
        switch (playing_event)
        {
            case PlayerPlayingEvent.NewUsualBattleSeasonLevel:
                BattleSeasonLevelUp++;
                break;
            case PlayerPlayingEvent.NewPremiumBattleSeasonLevel:
                BattleSeasonPremiumLevelUp++;
                break;
            case PlayerPlayingEvent.NewPremiumPlusBattleSeasonLevel:
                BattleSeasonPremiumPlusLevelUp++;
                break;
        }
    }

    /// <summary>Counts the badges of kills; other events change nothing.</summary>
    public void AddBadgeCountOfKills(PlayerPlayingEvent playingEvent)
    {
        switch (playingEvent)
        {
            case PlayerPlayingEvent.Kill:
                firstKillCount++;
                break;
            case PlayerPlayingEvent.DoubleKill:
                doubleKillCount++;
                break;
            case PlayerPlayingEvent.TripleKill:
                tripleKillCount++;
                break;
            case PlayerPlayingEvent.QuadKill:
                quadKillCount++;
                break;
            case PlayerPlayingEvent.Rampage:
                rampageKillCount++;
                break;
            case PlayerPlayingEvent.KnifeKill:
                knifeKillCount++;
                break;
            case PlayerPlayingEvent.GrenadeKill:
                grenadeKillCount++;
                break;
        }
    }
}

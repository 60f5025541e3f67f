using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <summary>
/// The tuning of the game, and the front of the player's options. One object for the whole run, injected or reached
/// through <see cref="Instance"/>.
/// </summary>
public sealed partial class GameSettings : DataAsset, ISettings, IPoolSettings
{
    public const string SETTINGS_ASSET_PATH = "Settings/GameSettings";

    private static readonly PerWorld<bool> isOfflineMode = new();

    /// <summary>Seconds before a character may come back.</summary>
    public int RespawnTime = 3;

    public float weapon_damage_multiplier;
    public float weapon_range_multiplier;
    public float weapon_aim_range_multiplier;

    /// <summary>Divides the seconds between shots.</summary>
    public float weapon_fire_rate_multiplier;

    public int crosshairAccelerationThreshold = 45;

    public float minGrayScaleHealthPercent = 0.2f;
    public float maxGrayScaleHealthPercent = 0.3f;
    public float minGrayScaleEffect;
    public float maxGrayScaleEffect = 1;
    public float grayScaleEffectChangeTime = 0.1f;
    public float grayScaleEffectTime = 5;
    public float grayScaleResumeTime = 5;

    /// <summary>See <see cref="CheckDate"/>. A date in binary form, as decimal text.</summary>
    public string anticheatLimitDate = "0";

    /// <summary>For testing: play as a new player at every start.</summary>
    public bool useForceRandomDeviceId;

    public string forceRandomDeviceId = "";

    /// <summary>Amounts that fly into the top bar when it next appears.</summary>
    [NotAuthored] public int flySoftCount, flyHardCount, flyKeysCount;

    /// <summary>An item that flies into the top bar when it next appears; 0 for none.</summary>
    [NotAuthored] public int flyItemId, flyItemCount;

    /// <summary>While true, matches run without a server, voice and chat.</summary>
    public static ref bool is_offline_mode => ref isOfflineMode.Value;

    /// <summary>Player databases from before this date are accepted once more as they are.</summary>
    public static DateTime CheckDate =>
        long.TryParse(Instance?.anticheatLimitDate, NumberStyles.Integer, CultureInfo.InvariantCulture, out var date) ? DateTime.FromBinary(date) : DateTime.MinValue;

    public static GameSettings Instance => DataSet.Load<GameSettings>(SETTINGS_ASSET_PATH);

    /// <summary>Length of a match in seconds.</summary>
    [Authored] public int GamePlayDuration { get; set; } = 120;

    /// <summary>With this many seconds left, or fewer, nobody new joins a match.</summary>
    [Authored] public int CloseRoomTime { get; private set; } = 90;

    /// <summary>Seconds that a party's match waits for its members.</summary>
    [Authored] public int WaitLobbyPlayersTime { get; private set; } = 5;

    [Authored] public int MaxPlayers { get; private set; } = 6;

    [Authored] public int MinPlayersForStartFight { get; private set; } = 2;

    /// <summary>Seconds between deciding to start and loading the level.</summary>
    [Authored] public float StartLoadingFightDelay { get; private set; } = 3;

    /// <summary>Seconds after which a search starts the match with the players who are there.</summary>
    [Authored] public int MatchAutoStartTimeout { get; private set; } = 30;

    /// <summary>Seconds to reach the server while searching.</summary>
    [Authored] public float SearchMatchTimeOut { get; private set; } = 20;

    /// <summary>Seconds without harm after coming back.</summary>
    [Authored] public float TimeInvincible { get; private set; } = 1;

    /// <summary>Matches until the lobby asks for a name.</summary>
    [Authored] public int OpenChangeNicknameScreenAfter { get; private set; } = 2;

    /// <summary>Matches until daily rewards begin.</summary>
    [Authored] public int OpenDailyRewardsScreenAfter { get; private set; } = 3;

    /// <summary>Every so many wins the game asks to be rated; 0 for never.</summary>
    [Authored] public int OpenRateGameDialogAfterWin { get; private set; } = 3;

    /// <summary>What a weapon's glow grows to with the kills of one life.</summary>
    [Authored] public float MaxSpeedAnimation { get; private set; } = 10;

    [Authored] public float MaxGlowPower { get; private set; } = 160;

    [Authored] public int MaxKillsPerLive { get; private set; } = 5;

    [Authored] public Vector2 DefaultLookSensitivity { get; private set; } = new(3, 3);

    [Authored] public string EmailAddres { get; private set; } = "";

    [Authored] public string EmailSubject { get; private set; } = "";

    [Authored] public string EmailBody { get; private set; } = "";

    [Authored] public int TutorialBattleLevelIndex { get; private set; }

    /// <summary>Worn until the first match is over.</summary>
    [Authored] public SkinSetting? TutorialGloves { get; private set; }

    /// <summary>Carried until the first match is over.</summary>
    [Authored] public List<TutorialWeaponData> TutorialWeapons { get; private set; } = [];

    [Authored] public LocalNotificationData[] LocalNotifications { get; private set; } = [];

    /// <summary>Money that was earned outside the lobby shows there later.</summary>
    public void FlyLater(MoneyType type, int count)
    {
        switch (type)
        {
            case MoneyType.SoftCurrency:
                flySoftCount += count;
                break;
            case MoneyType.HardCurrency:
                flyHardCount += count;
                break;
            case MoneyType.KeysCurrency:
                flyKeysCount += count;
                break;
        }
    }

    /// <summary>Called when the profile is replaced: amounts given to the old one mustn't fly into the new one's counters.</summary>
    public void ForgetFlights() => flySoftCount = flyHardCount = flyKeysCount = flyItemId = flyItemCount = 0;

    /// <summary>A new player for the next login.</summary>
    public void GenerateRandomDeviceId() => forceRandomDeviceId = $"{Guid.NewGuid()}-testing-abc";
}

using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Which clip belongs to which sound of the interface.</summary>
public sealed partial class GameSoundsData
{
    /// <param name="type">One without a clip of its own sounds like a button.</param>
    /// <param name="extraData">The weapon class whose tab was opened, or the clip of a roulette's tick.</param>
    public AudioClip? GetClip(UISoundType type, object? extraData) => type switch
    {
        UISoundType.GameLoading => gameLoadingSound.audioClip,
        UISoundType.RaitingProgress => raitingProgress.audioClip,
        UISoundType.ArsenalWeaponType => GetArsenalClip(extraData),
        UISoundType.ListRouletteTick => extraData as AudioClip ?? defaultScrollTick,
        UISoundType.BonusRewardShow => bonusRewardShow.Length > 0 ? bonusRewardShow[URandom.audio.Range(0, bonusRewardShow.Length)] : null,
        UISoundType.CompanyLogo => companyLogo,
        UISoundType.OpenLobby => openLobby,
        UISoundType.LobbyLeftMenuDefault => lobbyLeftMenuDefault,
        UISoundType.LobbyMainMode => lobbyMainMode,
        UISoundType.LobbyArsenalMode => lobbyArsenalMode,
        UISoundType.LobbyDogMode => lobbyDogMode,
        UISoundType.LobbySkillsMode => lobbySkillsMode,
        UISoundType.LobbyShopMode => lobbyShopMode,
        UISoundType.LobbyMissionsMode => lobbyMissionsMode,
        UISoundType.LobbySettingsMode => lobbySettingsMode,
        UISoundType.OpenPlayerProfile => openPlayerProfile,
        UISoundType.ClosePlayerProfile => closePlayerProfile,
        UISoundType.VIPButtonClick => vipButtonClick,
        UISoundType.SoftCurrencyAdded => softCurrencyAdded,
        UISoundType.HardCurrencyAdded => hardCurrencyAdded,
        UISoundType.KeysCurrencyAdded => keysCurrencyAdded,
        UISoundType.NotEnoughSoftCurrency => notEnoughSoftCurrency,
        UISoundType.NotEnoughHardCurrency => notEnoughHardCurrency,
        UISoundType.NotEnoughKeysCurrency => notEnoughKeysCurrency,
        UISoundType.SoftCurrencyRemoved => softCurrencyRemoved,
        UISoundType.HardCurrencyRemoved => hardCurrencyRemoved,
        UISoundType.KeysCurrencyRemoved => keysCurrencyRemoved,
        UISoundType.InAppPurchaseComplete => inAppPurchaseComplete,
        UISoundType.InAppPurchaseFailed => inAppPurchaseFailed,
        UISoundType.CaseDrop => caseDrop,
        UISoundType.CaseUnlock => caseUnlock,
        UISoundType.CaseOpen => caseOpen,
        UISoundType.CaseScroll => caseScroll,
        UISoundType.CaseShowItem => caseShowItem,
        UISoundType.LobbyDogBarks => lobbyDogBarks,
        UISoundType.OfferNextSlide => offerNextSlide,
        UISoundType.PlayButton => playButton,
        UISoundType.EquipWeapon => equipWeapon,
        UISoundType.EquipGrenade => equipGrenade,
        UISoundType.EquipArmor => equipArmor,
        UISoundType.InspectArsenalItem => inspectArsenalItem,
        UISoundType.UpgradeArsenalItem => upgradeArsenalItem,
        UISoundType.DogHappyGrowl => dogHappyGrowl,
        UISoundType.StartSearchMatch => startSearchMatch,
        UISoundType.CompleteSearchMatch => completeSearchMatch,
        UISoundType.StartRewardScreen => startRewardScreen,
        UISoundType.ShowRewardBonuses => showRewardBonuses,
        UISoundType.OpenRewardBonus => openRewardBonus,
        UISoundType.DefaultScrollTick => defaultScrollTick,
        UISoundType.LevelUp => levelUp,
        UISoundType.SearchMatchMapFound => searchMatchMapFound,
        UISoundType.SearchMatchPlayerFound => searchMatchPlayerFound,
        UISoundType.ShowRewardScreenPanel => showRewardScreenPanel,
        UISoundType.ShowGameResultCategory => showGameResultCategory,
        UISoundType.TutorialBattleStepBegin => battleStepBegin,
        UISoundType.TutorialBattleStepEnd => battleStepEnd,
        UISoundType.TutorialBattleTargetActivate => battleTargetActivate,
        UISoundType.TutorialBattleTargetDeactivate => battleTargetDeactivate,
        UISoundType.TutorialBattleEnd => battleEnd,
        UISoundType.TutorialBattleRewardSound => battleRewardSound,
        UISoundType.TutorialBattleWaypoint => battleWaypoint,
        UISoundType.TutorialMetaStepBegin => metaStepBegin,
        UISoundType.TutorialMetaStepEnd => metaStepEnd,
        UISoundType.TutorialMetaEnd => metaEnd,
        UISoundType.NotificationSound => notification,
        UISoundType.WheelWinSound => wheelWin,
        UISoundType.WheelLoseSound => wheelLose,
        UISoundType.WheelStartSound => wheelStartSpin,
        UISoundType.BonusRewardOpenCurrent => bonusRewardOpenCurrent,
        UISoundType.BonusRewardOpenOthers => bonusRewardOpenOthers,
        UISoundType.CaseOpenLock => caseOpenLock,
        UISoundType.DropCaseFromReward => dropCaseFromReward,
        UISoundType.BattleSeasonRewardGet => battle_season_reward_get,
        UISoundType.BattleVictory_MVP => battleVictory_mvp,
        UISoundType.BattleVictory_Title => battleVictory_title,
        UISoundType.BattleResultTitleShow => battleResultTitleShow,
        UISoundType.MatchSearchingComplete => match_searching_complete,
        UISoundType.NewPlayerInRoom => new_player_in_room_sound,
        _ => defaultButtonClick,
    };

    /// <param name="type">The kind of level.</param>
    /// <param name="level">Its place in the scene list.</param>
    /// <returns>Null for levels without music of their own.</returns>
    public AudioClip? GetLevelMusic(UIMusicType type, int level) => (type, level) switch
    {
        (UIMusicType.TeamdeathMatchLevel, 4) => mapMusic_Farm,
        (UIMusicType.TeamdeathMatchLevel, 5) => mapMusic_Forest,
        (UIMusicType.TeamdeathMatchLevel, 6) => mapMusic_SubwayStation,
        (UIMusicType.TeamdeathMatchLevel, 7) => mapMusic_Bank,
        // That of any other is called like its map.
        (UIMusicType.TeamdeathMatchLevel, _) => World.Current.Content.Load<AudioClip>($"Music/mapMusic_{(SceneIds.TeamdeathMatchLevels)level}"),
        (UIMusicType.ZombieGameLevel, 8) => mapMusic_Zombie,
        (UIMusicType.BlueprintLevelMusic, 8) => mapMusic_BlueprintA,
        (UIMusicType.BlueprintLevelMusic, 9) => mapMusic_BlueprintB,
        (UIMusicType.BlueprintLevelMusic, 10) => mapMusic_BlueprintD,
        _ => null,
    };

    private AudioClip? GetArsenalClip(object? weaponClass) => weaponClass is Enum value ? (WeaponClass)Convert.ToInt32(value) switch
    {
        WeaponClass.AssaultRifle => arsenalAssaultRifle,
        WeaponClass.Pistol => arsenalPistol,
        WeaponClass.Shotgun => arsenalShotgun,
        WeaponClass.MachineGun => arsenalMachineGun,
        WeaponClass.SniperRifle => arsenalSniperRifle,
        WeaponClass.Knife => arsenalKnife,
        WeaponClass.Heavy => arsenalHeavy,
        WeaponClass.Grenade => arsenalGrenade,
        _ => defaultButtonClick,
    } : defaultButtonClick;
}

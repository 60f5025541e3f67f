using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What the waves brought. Each level of a map pays once.</summary>
public sealed class ZombieRewardScreen : BaseViewController
{
    public Label? titleField;

    /// <summary>Of the title after a lost fight.</summary>
    public Color failedColor = Color.White;

    public RewardItem? rewardItemPrefab;
    public SceneObject? rewardsContainer;
    public SceneObject? takeRewardButton;
    public SceneObject? doubleRewardButton;
    public SceneObject? continueButton;
    public Label? killsField;
    public Label? headshotField;

    /// <summary>The player's fighter.</summary>
    public PlayerVictoryInfo? fighter;

    /// <summary>Shines on a fighter who has survived.</summary>
    public SceneObject? winLight;

    /// <summary>The place of the fight, behind it all.</summary>
    public Image? mapPicture;

    /// <summary>Only shown while there is something to take.</summary>
    public SceneObject? rewardObject;

    [Inject] private readonly GrindSettings grindSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly IAdvertisementService advertisementService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    /// <summary>What the waves have paid; null when they brought nothing new.</summary>
    private RewardPack[]? paid;

    private bool isDoubled;

    public override void InitWithData(object? data)
    {
        if (ZombieResult.Read(data) is not var (isWin, kills, headshots))
            return;
        var map = Network.Client.CurrentRoom?.Level ?? 0;
        var played = grindSettings.GetPlayedMapCount(map);
        var place = grindSettings.GetMapSettingsInfo(map);
        // First of all: whatever fails on the page then costs the player nothing.
        if (isWin && place?.settings is { } levels && played < levels.MapLevelsCount)
            Book(PacksOf(levels.GetLevelInfo(played).Rewards), map);
        ResultMusic.Begin(isWin);
        if (GameModeManager.CurrentGameMode?.GetOwnerPlayer() is { } own)
        {
            fighter?.Init(own, league: 0, Color.White);
            fighter?.DressAsOwn();
            fighter?.titleGroup?.SetActive(true);
        }
        winLight?.SetActive(isWin);
        killsField.Write(localeService.Format("ids_kills_count", kills));
        headshotField.Write(localeService.Format("ids_headshots_count", headshots));
        titleField.Write(localeService.GetString(isWin ? "ids_missions_complete" : "ids_missions_failed"));
        if (!isWin)
            titleField?.Color = failedColor;
        mapPicture?.Sprite = World.Content.Load<Sprite>($"Textures/Maps/{place?.MapIconName}");
        rewardObject?.SetActive(paid is not null);
        takeRewardButton?.SetActive(paid is not null);
        doubleRewardButton?.SetActive(paid is not null && advertisementService.IsVideoAdReady(AdvertisementType.DoubleReward));
        continueButton?.SetActive(paid is null);
        if (rewardsContainer is not null)
            foreach (var pack in paid ?? [])
                rewardItemPrefab?.Copy(rewardsContainer.Transform).Init(pack);
    }

    public override void OnEnter()
    {
        if (canvasGroup is not { Interactable: false })
            OnTakeRewardsButtonClick();
    }

    public void OnTakeRewardsButtonClick()
    {
        UISoundType.DefaultButtonClick.Play();
        Leave();
    }

    public void OnDoubleRewardsButtonClick()
    {
        doubleRewardButton?.SetActive(false);
        StartBlockingOperation();
        if (!advertisementService.ShowVideoAd(AdvertisementType.DoubleReward, null, OnAdFinished))
            EndBlockingOperation();
    }

    private static RewardPack[] PacksOf(GrindMapReward reward)
    {
        RewardPack[] all = [RewardPacks.OfMoney(MoneyType.SoftCurrency, reward.SoftCurrency), RewardPacks.OfMoney(MoneyType.HardCurrency, reward.HardCurrency)];
        return Array.FindAll(all, static pack => pack.count > 0);
    }

    private void OnAdFinished(AdvertisementType type, AdvertisementResult result)
    {
        EndBlockingOperation();
        if (result == AdvertisementResult.FINISHED && !isDoubled)
        {
            isDoubled = MainMenu.doubleRewardWatched = true;
            UserDBManager.SaveTogether(() => Pay(paid ?? []));
        }
        if (this.Exists())
            Leave();
    }

    /// <summary>Marks the level as done and pays for it in one step. An advertisement pays the same once more.</summary>
    private void Book(RewardPack[] packs, int map)
    {
        paid = packs;
        UserDBManager.SaveTogether(() =>
        {
            Pay(packs);
            grindSettings.BookLevel(map);
        });
    }

    private void Pay(RewardPack[] packs)
    {
        foreach (var pack in packs)
            RewardPacks.Grant(pack, gameSettings);
    }

    private void Leave()
    {
        if (canvasGroup is not null)
            canvasGroup.Interactable = false;
        netService.LeaveRoom();
    }
}

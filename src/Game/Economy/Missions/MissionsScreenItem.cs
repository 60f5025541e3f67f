using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A zombie map with a star for each level done, and what the next one pays. Below its rank the map can only be looked at.</summary>
public sealed class MissionsScreenItem : DIBehaviour
{
    public SceneIds.ZombieGameLevels mapId = SceneIds.ZombieGameLevels.Zombie;

    public Label? nameField, infoField, starsField;
    public Image? missionIcon;
    public Button? startButton;

    /// <summary>The light of each level's star, in the order of the levels.</summary>
    public List<SceneObject> stars = [];

    /// <summary>In place of the reward and the way in.</summary>
    public SceneObject? blockedPanel;

    public Label? blockedInfoField;
    public SceneObject? rewardPanel;
    public Label? rewardField;
    public Image? rewardIcon;

    [Inject] private readonly GrindSettings grindSettings = null!;
    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IMatchLauncherService matchLauncher = null!;

    public void InitItem()
    {
        if (grindSettings.GetMapSettingsInfo((int)mapId) is not { } map)
        {
            Owner.SetActive(false);
            return;
        }
        var name = localeService.GetString($"ids_zombiemap_{(int)mapId}");
        nameField.Write(name.Length > 0 ? name : mapId.ToString());
        infoField.Write(localeService.GetString($"ids_zombiemap_info_{(int)mapId}"));
        missionIcon?.Sprite = World.Content.Load<Sprite>($"Textures/MapIcon/{map.MapIconName}");
        startButton?.OnClick.RemoveAll();
        startButton?.OnClick.Add(OnStartButtonClick);

        var played = grindSettings.GetPlayedMapCount((int)mapId);
        for (var i = 0; i < stars.Count; i++)
            stars[i].SetActive(i < played);
        starsField.Write(string.Create(CultureInfo.InvariantCulture, $"{played}/{stars.Count}"));
        ShowReward(map.Settings.GetLevelInfo(Math.Min(played, map.Settings.MapLevelsCount - 1)).Rewards);

        var isOpen = UserDBManager.user.Rank >= map.RankRequired;
        startButton?.Owner.SetActive(isOpen);
        // Each level pays once.
        rewardPanel?.SetActive(isOpen && played < map.Settings.MapLevelsCount);
        blockedPanel?.SetActive(!isOpen);
        blockedInfoField.Write(localeService.Format("ids_rank_required", map.RankRequired));
    }

    public void OnStartButtonClick()
    {
        UISoundType.PlayButton.Play();
        UISoundType.StartSearchMatch.Play();
        // There is only one search at a time. After this match, which the player has chosen, no other search is to begin by itself.
        matchLauncher.CancelSearching();
        ZombieMatchDialog.levelForLoad = (int)mapId;
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.ZombieMatchDialog));
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        InitItem();
    }

    /// <summary>Gold where the level pays no cash.</summary>
    private void ShowReward(GrindMapReward reward)
    {
        var (type, count) = reward.SoftCurrency > 0 ? (MoneyType.SoftCurrency, reward.SoftCurrency) : (MoneyType.HardCurrency, reward.HardCurrency);
        rewardField.Write(count.ToString(CultureInfo.InvariantCulture));
        rewardField?.Color = ResourcesConfigs.Instance.GetColorByType(type);
        rewardIcon?.Sprite = ResourcesConfigs.Instance.GetPictureByType(type);
    }
}

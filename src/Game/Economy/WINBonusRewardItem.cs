using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A covered card with a small reward, which is the player's once he opens it.</summary>
public sealed class WINBonusRewardItem : DIBehaviour
{
    /// <summary>The whole card; hidden until its turn.</summary>
    public SceneObject? mainContent;

    /// <summary>Its back, which hides the reward.</summary>
    public SceneObject? back;

    /// <summary>Tells it from those that stay closed.</summary>
    public SceneObject? openMark;

    /// <summary>Opening it costs an advertisement.</summary>
    public SceneObject? viewAdImage;

    public Image? iconImage;
    public Image? iconGlowImage;
    public Label? countText;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IAdvertisementService advertisementService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;

    private RewardPack currentPack;
    private bool isOpen;

    public event Action? Opened;

    public void Init(RewardPack pack)
    {
        currentPack = pack;
        viewAdImage?.SetActive(false);
        mainContent?.SetActive(false);
        var look = pack.GetIconInfo();
        iconImage?.Sprite = look.item_icon;
        iconGlowImage?.Owner.SetActive(look.item_glow_icon is not null);
        iconGlowImage?.Sprite = look.item_glow_icon;
        iconGlowImage?.Color = look.item_rarity_color;
        countText.Write(string.Create(CultureInfo.InvariantCulture, $"x{pack.count}"));
    }

    public void InitView()
    {
        UISoundType.BonusRewardShow.Play();
        mainContent?.SetActive(true);
    }

    public void OnClickButton()
    {
        if (isOpen)
            return;
        if (viewAdImage is { IsActive: true })
            advertisementService.ShowVideoAd(AdvertisementType.OpenCandy, null, OnAdFinished);
        else
            OpenItem();
    }

    public void ShowAdImage()
    {
        if (!isOpen)
            viewAdImage?.SetActive(true);
    }

    private void OnAdFinished(AdvertisementType type, AdvertisementResult result)
    {
        if (this.Exists() && result == AdvertisementResult.FINISHED)
            OpenItem();
    }

    private void OpenItem()
    {
        if (isOpen)
            return;
        isOpen = true;
        viewAdImage?.SetActive(false);
        openMark?.SetActive(true);
        UISoundType.BonusRewardOpenCurrent.Play();
        UserDBManager.SaveTogether(() => RewardPacks.Grant(currentPack, playerDataService, gameSettings));
        back?.SetActive(false);
        Opened?.Invoke();
    }
}

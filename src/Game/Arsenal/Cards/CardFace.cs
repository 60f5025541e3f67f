using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The parts that all cards have in common. What a template leaves out isn't shown.</summary>
public sealed class CardFace : Component
{
    /// <summary>The card's body, there only while it is on the screen.</summary>
    public SceneObject? content;

    /// <summary>The two faces of an item: one that can be had, and one that comes later.</summary>
    public SceneObject? hiddenContent, comingSoonObject;

    public Label? itemName;
    public Image? itemIcon, itemGlowImage, collectionIcon;

    /// <summary>The light of its rarity.</summary>
    public Image[] rarityImages = [];

    public UpgradeIndicatorView? upgradeIndicator;
    public ItemSkillManager? skillManager;

    /// <summary>Something new, and a level that can be bought.</summary>
    public SceneObject? newNotifyObject, newUpgradeNotifyObject;

    public SceneObject? lockObject;
    public Image? lockRankIcon;
    public Label? lockRankText;

    public SceneObject? inspectButton, upgradeButton;

    /// <summary>Buys and equips. Its ground is one of the two objects below, or none when there is nothing to press.</summary>
    public Button? equipButton;

    public SceneObject? equipButtonObj, premEquipButtonObj;

    /// <summary>Buys more of what is used up.</summary>
    public SceneObject? buyButton;

    /// <summary>The item is worn.</summary>
    public SceneObject? equippedMark;

    /// <summary>The store hasn't told its price yet.</summary>
    public SceneObject? loadingWheel;

    public Label[] priceTexts = [];
    public Image? priceIcon;
    public Color equipTextColor, unequipTextColor, premEquipTextColor, premUnequipTextColor;

    /// <summary>Shown for what is sold for the game's money, and for what the store sells.</summary>
    public SceneObject[] normalViews = [], premiumViews = [];

    /// <summary>Dark where the item can't be had yet.</summary>
    public Color lockedTint = Color.White;

    internal void Show(in ItemLook look)
    {
        itemName.Write(look.Name);
        itemIcon?.Sprite = look.Icon;
        if (itemGlowImage is not null)
        {
            itemGlowImage.Owner.SetActive(look.Rarity != ItemRarity.Common && look.Glow is not null);
            (itemGlowImage.Sprite, itemGlowImage.Color) = (look.Glow, RarityColors.Instance.GetColorByType(look.Rarity));
        }
        SetRarityColor(RarityColors.Instance.GetColorByType(look.Rarity));
        upgradeIndicator.SafeGetSceneObject().SafeSetActive(look.Levels > 1);
        if (look.Levels > 1)
            upgradeIndicator?.Init(look.Level, look.Levels);
        collectionIcon.ShowCollection(look.Collection);
    }

    /// <summary>Keeps the alpha that the template gives each of them.</summary>
    internal void SetRarityColor(Color color)
    {
        foreach (var image in rarityImages)
            image.Color = color with { A = image.Color.A };
    }

    /// <summary>How the pictures shine.</summary>
    internal void SetShine(ImageFXPack? shine, bool isOnIcon)
    {
        itemIcon?.Material = isOnIcon ? shine?.mainIconFX : null;
        itemGlowImage?.Material = shine?.glowIconFX;
    }

    internal void ShowKind(bool isPremium)
    {
        foreach (var view in normalViews)
            view.SetActive(!isPremium);
        foreach (var view in premiumViews)
            view.SetActive(isPremium);
    }

    /// <param name="rank">The rank that opens it; null when it can be had.</param>
    internal void ShowLock(int? rank)
    {
        lockObject.SafeSetActive(rank is not null);
        itemIcon?.Color = rank is null ? Color.White : lockedTint;
        if (rank is not { } needed)
            return;
        lockRankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(needed);
        lockRankText.Write(LocaleService.Current!.Format("ids_rank_num", needed));
    }

    /// <param name="currency">None for what is no price, which stands in the middle.</param>
    internal void ShowPrice(string text, Color color, MoneyType currency = MoneyType.None)
    {
        var icon = currency == MoneyType.None ? null : ResourcesConfigs.Instance.GetIconByType(currency);
        foreach (var label in priceTexts)
            (label.Text, label.Color, label.Alignment) = (text, color, icon is null ? TextAlignment.Midline : TextAlignment.MidlineLeft);
        if (priceIcon is null)
            return;
        priceIcon.Owner.SetActive(icon is not null);
        (priceIcon.Sprite, priceIcon.Color) = (icon, ResourcesConfigs.Instance.GetColorByType(currency));
    }

    internal void ShowButton(bool isPremium, bool canPress)
    {
        equipButtonObj.SafeSetActive(canPress && !isPremium);
        premEquipButtonObj.SafeSetActive(canPress && isPremium);
        equippedMark.SafeSetActive(!canPress);
        if (equipButton is not null)
            equipButton.Interactable = canPress;
    }
}

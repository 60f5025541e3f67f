using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One thing, large, in the light of its rarity: its model turns on a stage of its own, and what has none is shown by its picture.</summary>
public sealed class CaseItemView : DIBehaviour
{
    public OrbitCameraController? orbitCameraPrefab;

    /// <summary>Turns the model under the finger.</summary>
    public OrbitTouch? touch;

    public Label? itemName, rarityName, countText;

    /// <summary>Take the colour of the rarity.</summary>
    public List<Image> rarityImages = [];

    public Image? itemImage, itemGlowImage, collectionSmallIcon;
    public CrosshairInspect? crosshairInspect;
    public SceneObject? viewGroup, countGroup;

    /// <summary>Where to find what belongs on a weapon.</summary>
    public SceneObject? putOnHint;

    /// <summary>The stage covers what the screen shows, instead of standing before it.</summary>
    public bool hasBackdrop = true;

    [Inject] private readonly ILocaleService localeService = null!;

    public OrbitCameraController? Stage { get; private set; }

    /// <param name="item">The thing.</param>
    /// <param name="count">Shown for what comes in numbers; below 1 nothing is.</param>
    /// <param name="picture">Takes the place of the thing's own.</param>
    public void Show(ItemRecord item, int count, Sprite? picture = null)
    {
        App.Inject(this);
        var isMoney = item.Money != MoneyType.None;
        var color = isMoney ? ResourcesConfigs.Instance.GetColorByType(item.Money) : RarityColors.Instance.GetColorByType(item.ItemRarity);
        ShowModel(item, color);
        ShowPicture(item, picture);
        foreach (var image in rarityImages)
            image.Color = color with { A = image.Color.A };
        itemName.Write(RewardPacks.NameOf(item, localeService));
        rarityName.Write(localeService.GetString($"ids_rarity_{(int)item.ItemRarity}"));
        rarityName?.Color = color;
        // Money is as rare as it is.
        rarityName.SafeGetSceneObject().SafeSetActive(!isMoney);
        countGroup.SafeSetActive(count > 0 && (isMoney || Belongings.ChargesOf(item) is not null));
        countText.Write(string.Create(CultureInfo.InvariantCulture, $"x{count}"));
        collectionSmallIcon.ShowCollection(item.collectionId);
        // A paint that brought its gun along is on it already.
        putOnHint.SafeSetActive(item.ItemType == DBItemType.WeaponAccessories
            || (DBManager.weaponSkinsTable.GetRecordByItemId(item.id) is { weapon: { } painted } paint && UserDBManager.userWeapons.GetRecordByWeaponId(painted.id)?.skinId != paint.id));
    }

    protected override void OnDestroy()
    {
        if (Stage.Exists())
            Stage.Owner.Destroy();
        base.OnDestroy();
    }

    private void ShowModel(ItemRecord item, Color color)
    {
        Stage ??= orbitCameraPrefab?.Copy();
        Stage?.SetActiveBackground(hasBackdrop);
        Stage?.SetBackgroundColor(color);
        Stage?.SpawnItem(item.id);
        touch?.orbit = Stage?.orbit;
    }

    private void ShowPicture(ItemRecord item, Sprite? picture)
    {
        var isFlat = crosshairInspect?.ShowItem(item) is not true && Stage is not { IsEmpty: false };
        viewGroup.SafeSetActive(isFlat);
        if (!isFlat)
            return;
        itemImage?.Sprite = picture ?? (item.Money is not MoneyType.None and var money ? ResourcesConfigs.Instance.GetPictureByType(money) : ItemPictures.Icon(item));
        var glow = item.ItemRarity == ItemRarity.Common ? null : ItemPictures.Glow(item);
        itemGlowImage?.Enabled = glow is not null;
        itemGlowImage?.Sprite = glow;
        itemGlowImage?.Color = RarityColors.Instance.GetSubColorByType(item.ItemRarity);
    }
}

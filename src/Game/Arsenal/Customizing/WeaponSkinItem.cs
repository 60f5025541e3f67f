using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>A paint of a weapon that can be tried on.</summary>
public sealed class WeaponSkinItem : DIBehaviour
{
    public Label? nameText;
    public Image? mainIcon, glowIcon;

    /// <summary>Shown while it is tried on.</summary>
    public Image? highlight;

    /// <summary>Shown when the player doesn't own the weapon.</summary>
    public SceneObject? locker;

    /// <summary>The rank that the paint needs, shown to a player who hasn't reached it.</summary>
    public Image? lockRankIcon;

    public Image? collectionIcon;

    /// <summary>Shown for a paint that the player has, and for one that can be bought.</summary>
    public SceneObject? equipObject, priceObject;

    public Label? equipText, priceText;
    public Image? priceIcon;
    public RarityViewData[] rarityViewData = [];

    [Inject] private readonly ILocaleService locale_service = null!;

    /// <summary>Set by the list that shows the tile.</summary>
    public Action<WeaponSkinItem>? ClickCallback { get; set; }

    /// <summary>The id of the paint's record.</summary>
    public int GetSkinId { get; private set; }

    /// <summary>The weapon wears it.</summary>
    public bool IsEquiped { get; private set; }

    /// <summary>A paint that doesn't exist takes its tile away.</summary>
    public void Init(int skinID)
    {
        if (DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(skinID) is not { item: { } item, weapon: { } weapon } skin)
        {
            Owner.Destroy();
            return;
        }
        App.Inject(this);
        (GetSkinId, Owner.Name) = (skinID, item.name);
        ShowLook(skin, item);
        if (skin.isDefault && !UserDBManager.userInventory.HasItem(item.id))
            UserDBManager.userInventory.AddItem(weapon.defaultSkinItemId, 1, true);
        var own = UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id);
        var isOwned = UserDBManager.userInventory.HasItem(item.id);
        locker.SafeSetActive(own is null);
        equipObject.SafeSetActive(own is not null && isOwned);
        priceObject.SafeSetActive(own is not null && !isOwned);
        lockRankIcon?.Owner.SetActive(!isOwned && UserDBManager.user.Rank < item.requiredRank);
        lockRankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(item.requiredRank);
        if (own is { skinId: <= 0 })
            own.skinId = DBManager.weaponSkinsTable.GetRecordByItemId(weapon.defaultSkinItemId)?.id ?? 0;
        IsEquiped = isOwned && own?.skinId == skin.id;
        equipText.Write(locale_service.GetString(IsEquiped ? "ids_equipped" : "ids_acquired"));
        equipText?.Color = IsEquiped ? TileColors.Worn : TileColors.Plain;
        priceText.Write(item.Cost.ToString(CultureInfo.InvariantCulture));
        priceIcon?.Sprite = ResourcesConfigs.Instance.GetIconByType(item.MoneyType);
        priceIcon?.Color = ResourcesConfigs.Instance.GetColorByType(item.MoneyType);
    }

    /// <summary>Renews what it says of its paint.</summary>
    public void ReInit() => Init(GetSkinId);

    public void SetRarityView(ItemRarity rarity)
    {
        foreach (var view in rarityViewData)
        {
            var isShown = view.rarity == rarity;
            view.content?.SetActive(isShown);
            if (!isShown)
                continue;
            foreach (var image in view.rarityImages)
                image.Color = RarityColors.Instance.GetColorByType(rarity) with { A = image.Color.A };
        }
    }

    /// <summary>For its button.</summary>
    public void OnSelectItem()
    {
        UISoundType.InspectArsenalItem.Play();
        ClickCallback?.Invoke(this);
    }

    public void SelectItem() => highlight?.Enabled = true;

    public void UnselectItem() => highlight?.Enabled = false;

    private void ShowLook(WeaponSkinRecord skin, ItemRecord item)
    {
        nameText.Write(skin.isDefault ? locale_service.GetString("ids_paint_plain") : locale_service.GetItemName(item));
        mainIcon?.Sprite = skin.GetIcon;
        SetRarityView(item.ItemRarity);
        glowIcon?.Owner.SetActive(item.ItemRarity != ItemRarity.Common);
        glowIcon?.Sprite = skin.GetGlowIcon;
        glowIcon?.Color = RarityColors.Instance.GetColorByType(item.ItemRarity);
        collectionIcon.ShowCollection(item.collectionId);
    }

    /// <summary>What adorns a tile of one rarity.</summary>
    public sealed class RarityViewData
    {
        public ItemRarity rarity;

        /// <summary>Shown for that rarity alone.</summary>
        public SceneObject? content;

        /// <summary>Take its colour.</summary>
        public Image[] rarityImages = [];
    }
}

using System.Collections;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>What a new player has.</summary>
public sealed class PlayerStartedItems : DataAsset
{
    private const string AssetPath = "Settings/DataSets/PlayerStartedItemsData";

    private static readonly PerWorld<float> progress = new();

    public int rating = 100;
    public List<ResourcePack> resources = [];
    public List<ItemPack> itemsPack = [];

    /// <summary>Put on when the player takes his gloves off.</summary>
    public ItemSetting? defaultGloves;

    public List<DefaultWeaponEquip> defaultWeaponEquip = [];
    public ItemPack? defaultMedKit;
    public ItemPack? defaultAdrenalin;

    /// <summary>0 to 1 while it preloads.</summary>
    public static float loadingProgress => progress.Value;

    public static PlayerStartedItems Instance => DataSet.Load<PlayerStartedItems>(AssetPath);

    public int GetRating => rating;

    public List<ResourcePack> GetResources => resources;

    public ItemSetting? GetDefaultGlovesItem => defaultGloves;

    public List<DefaultWeaponEquip> GetWeapons => defaultWeaponEquip;

    public ItemPack? GetDefaultMedKit => defaultMedKit;

    public ItemPack? GetDefaultAdrenalin => defaultAdrenalin;

    /// <summary>All starting items, the weapons last, as new packs.</summary>
    public List<ItemPack> GetItems =>
    [
        .. itemsPack.Where(pack => pack.item != null).Select(pack => new ItemPack(pack.item, pack.count)),
        .. defaultWeaponEquip.Where(equip => equip.weapon != null).Select(equip => new ItemPack(equip.weapon!.item, 1)),
    ];

    public static IEnumerator PreloadInstance() => DataSet.Preload<PlayerStartedItems>(AssetPath, static value => progress.Value = value);

    /// <summary>The pack of an item that every player starts with, or null.</summary>
    public ItemPack? GetItemRecordByItemId(int itemId) =>
        itemsPack.Find(pack => pack.item?.id == itemId)
        ?? (defaultWeaponEquip.Find(equip => equip.weapon?.item.id == itemId) is { } weapon ? new ItemPack(weapon.weapon!.item, 1) : null);

    public int GetResourcesCount(MoneyType type) => resources.Find(pack => pack.type == type)?.count ?? 0;
}

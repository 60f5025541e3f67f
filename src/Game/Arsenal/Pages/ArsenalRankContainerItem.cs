using System.Collections;
using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The cards of what one rank opens.</summary>
public sealed class ArsenalRankContainerItem : DIBehaviour
{
    private const float FadeSeconds = 0.2f;

    public Image? rankIcon;
    public Label? rankNumberText;
    public Image[] backgroundImages = [];

    /// <summary>Colours of a rank that the player has reached, and of one still to be reached.</summary>
    public Color openRankColor, closeRankColor;

    public SceneObject? itemPrefab, costume_item_prefab;
    public SceneObject? container;
    public CanvasGroup? canvasGroup;

    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IStoreService storeService = null!;
    [Inject] private readonly IapProductsSettings productsData = null!;

    private readonly List<ArsenalItem> items = [];
    private IEnumerator? loading;
    private int skin_class;

    public static List<ItemRecord> SortList(List<ItemRecord> records, SortingType sortingType, SortingOrderType orderType)
    {
        Func<ItemRecord, float>? value = sortingType switch
        {
            // What glows like the northern lights comes first either way.
            SortingType.ByItemRarity => item => orderType == SortingOrderType.A_Z && item.ItemRarity == ItemRarity.PolarAurora ? -1 : item.rarity,
            SortingType.ByWeaponPower => item => DBManager.weaponUpgradeTable.GetRecordByItemId(item.id)?.Power ?? 0,
            SortingType.ByArmorValue => item => item.Armor?.armorValue ?? 0,
            SortingType.ByConsumableValue => item => DBManager.consumableTable.GetRecordByItemId(item.id)?.consumableValue ?? 0,
            _ => null,
        };
        return (value, orderType) switch
        {
            (null, _) => records,
            (_, SortingOrderType.A_Z) => [.. records.OrderBy(value)],
            (_, SortingOrderType.Z_A) => [.. records.OrderByDescending(value)],
            _ => records,
        };
    }

    /// <returns>Runs until all cards are there.</returns>
    public Routine Init(List<ItemRecord> records, int rank, SortingType sortingType, SortingOrderType sortingOrder, int skin_class)
    {
        this.skin_class = skin_class;
        if (records.Count == 0)
            Owner.Destroy();
        rankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(rank);
        rankNumberText.Write(rank.ToString(CultureInfo.InvariantCulture));
        SetBackgroundColor(playerDataService.Rank >= rank ? openRankColor : closeRankColor);
        return StartRoutine(loading = LoadItems(SortList(records, sortingType, sortingOrder)));
    }

    public void SetBackgroundColor(Color color)
    {
        foreach (var image in backgroundImages)
            image.Color = color;
    }

    /// <summary>Destroys the group and leaves its cards to the next one.</summary>
    public void Clear()
    {
        foreach (var item in items)
            ObjectPool.Return(item.Owner);
        items.Clear();
        Owner.Destroy();
    }

    protected override void OnEnable()
    {
        if (canvasGroup is not null)
        {
            canvasGroup.Alpha = 0;
            canvasGroup.TweenAlpha(1, FadeSeconds);
        }
        // The page was left before all cards were there.
        if (loading is not null)
            StartRoutine(loading);
    }

    /// <summary>One a frame, so that a long list never stops the picture.</summary>
    private IEnumerator LoadItems(List<ItemRecord> sorted_list)
    {
        foreach (var record in sorted_list)
        {
            if ((skin_class == (int)SkinClass.Costumes ? costume_item_prefab : itemPrefab) is not { } template)
                break;
            var card = ObjectPool.Take(template, Vector3.Zero, Quaternion.Identity, container?.Transform);
            card.Transform.LocalScale = Vector3.One;
            card.Name = record.name;
            if (card.Get<ArsenalItem>() is { } item)
            {
                items.Add(item);
                item.Init(record, out _, ItemProducts.Find(record, productsData, storeService), productsData, skin_class);
            }
            yield return null;
        }
        loading = null;
    }
}

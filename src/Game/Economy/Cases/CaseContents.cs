using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>A shelf of all that a case may hold.</summary>
public sealed class CaseContents : DIBehaviour
{
    public CaseListItem? cardPrefab;
    public SceneObject? container;

    [Inject] private readonly IapProductsSettings productsData = null!;

    public List<CaseListItem> Cards { get; } = [];

    /// <summary>What is won most often comes first, then the best, and money last. The catalogue's order holds among equals.</summary>
    internal static IEnumerable<(ChestItem Entry, bool IsPremium)> InOrder(List<ChestItem> loot, IapProductsSettings products)
    {
        var known = loot.Select(entry => (Entry: loot.First(one => one.itemId == entry.itemId), Item: DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId)))
            .Where(static one => one.Item is not null)
            .Select(one => (one.Entry, Item: one.Item!, IsPremium: products.gunItemsList.Exists(gun => gun.pack.item?.id == one.Item!.id)));
        return known.OrderBy(static one => one.Item.ItemRarity == ItemRarity.Exotic ? 2 : one.Item.Money != MoneyType.None ? 3 : one.IsPremium ? 1 : 0)
            .ThenBy(static one => one.Item.ItemRarity is not ItemRarity.Exotic and var rarity && one.Item.Money == MoneyType.None ? PlaceOf(rarity) : 0)
            .Select(static one => (one.Entry, one.IsPremium));
    }

    public void Show(ChestRecord box)
    {
        foreach (var card in Cards)
            card.Owner.Destroy();
        Cards.Clear();
        if (cardPrefab is null || container is null)
            return;
        foreach (var (entry, isPremium) in InOrder(box.Loot, productsData))
        {
            var card = cardPrefab.Copy(container.Transform);
            card.Init(entry, box.ChestType, isPremium);
            Cards.Add(card);
        }
    }

    /// <summary>The rarest lead, and the rest rises up to them.</summary>
    private static int PlaceOf(ItemRarity rarity) => rarity == ItemRarity.PolarAurora ? -1 : (int)rarity;
}

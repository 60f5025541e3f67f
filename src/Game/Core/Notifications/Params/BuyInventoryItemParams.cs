namespace Sixfold.Game.Core;

/// <summary>What was bought in the middle of a match.</summary>
public sealed class BuyInventoryItemParams : NotificationParams
{
    public BuyInventoryItemParams() { }

    public BuyInventoryItemParams(object? data) : base(data) { }

    public List<BoughtItem> BoughtItems { get; private set; } = [];

    public object? ExtraData { get; private set; }

    /// <summary>Keeps the caller's list itself.</summary>
    public static BuyInventoryItemParams Create(List<BoughtItem> boughtItems, object? extraData = null) =>
        new() { BoughtItems = boughtItems, ExtraData = extraData };

    public void AddItem(BoughtItem boughtItem) => BoughtItems.Add(boughtItem);

    public override string ToString() => $"[BuyInventoryItemParams] {BoughtItems.Count}";
}

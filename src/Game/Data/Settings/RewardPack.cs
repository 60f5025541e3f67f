namespace Sixfold.Game.Data;

/// <summary>One reward, or what a product holds: an item or a currency, as <see cref="type"/> says.</summary>
public record struct RewardPack
{
    public RewardType type;
    public ItemSetting? item;
    public MoneyType resource;
    public int count;
    public Sprite? icon;
}

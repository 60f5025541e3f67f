using Sixfold.Engine;

namespace Sixfold.Game.Economy;

/// <summary>A page of the shop, which is filled when it is shown.</summary>
public sealed class ShopPage : Component
{
    /// <summary>As high as there is room, up to this.</summary>
    public float mostHeight = 880;

    public RectTransform? cards;
    public GameEvent onShow = new();

    protected override void OnEnable()
    {
        if (cards?.Parent is RectTransform room)
            cards.SetSize(1, Math.Min(room.Size.Y, mostHeight));
        onShow.Invoke();
    }
}

using Sixfold.Engine;

namespace Sixfold.Game.Economy;

/// <summary>A page of the shop, which is filled when it is shown.</summary>
public sealed class ShopPage : Component
{
    public GameEvent onShow = new();

    protected override void OnEnable() => onShow.Invoke();
}

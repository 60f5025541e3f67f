using Sixfold.Engine;

namespace Sixfold.Game.Economy;

/// <summary>A page of the shop, which is filled when it is shown.</summary>
public sealed class ShopPage : Component
{
    /// <summary>As high as there is room, up to this.</summary>
    public float mostHeight = 880;

    public RectTransform? cards;
    public GameEvent onShow = new();

    private RectTransform? room;

    protected override void OnEnable()
    {
        room = cards?.Parent as RectTransform;
        if (room is not null)
        {
            room.Changed += Fit;
            Fit(room);
        }
        onShow.Invoke();
    }

    protected override void OnDisable() => room?.Changed -= Fit;

    private void Fit(RectTransform window) => cards!.SetSize(1, Math.Min(window.Size.Y, mostHeight));
}

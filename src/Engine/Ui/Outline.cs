using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Draws the graphic beside it four times behind itself, a little to every corner, in one colour.</summary>
public sealed class Outline : Component
{
    [Authored] private Color color = Color.Black;
    [Authored] private Vector2 distance = new(2, -2);

    public Color Color { get => color; set => Set(ref color, value); }

    public Vector2 Distance { get => distance; set => Set(ref distance, value); }

    protected internal override void OnEnable() => Tell(this);

    protected internal override void OnDisable() => Tell(null);

    private void Set<T>(ref T field, T value)
    {
        field = value;
        if ((State & LifeState.Enabled) != 0)
            Tell(this);
    }

    private void Tell(Outline? outline)
    {
        if (Get<Graphic>() is { } graphic)
            graphic.Outline = outline;
    }
}

namespace Sixfold.Game.Arsenal;

/// <summary>The card of something to wear.</summary>
public sealed class ArsenalSkinItem : ArsenalItem
{
    protected override void DrawStats() { }

    protected override void UpdateView() { }
}

namespace Sixfold.Engine;

/// <summary>Children below each other, the first at the top.</summary>
public sealed class VerticalLayout : LinearLayout
{
    private protected override int MainAxis => 1;
}

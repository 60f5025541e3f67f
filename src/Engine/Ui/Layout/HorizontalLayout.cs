namespace Sixfold.Engine;

/// <summary>Children side by side, the first on the left.</summary>
public sealed class HorizontalLayout : LinearLayout
{
    private protected override int MainAxis => 0;
}

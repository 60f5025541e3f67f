namespace Sixfold.Engine;

/// <summary>A component that knows how large its object wants to be. Widths are settled before heights are asked for.</summary>
public interface ILayoutItem
{
    LayoutSize Width { get; }

    LayoutSize Height { get; }
}

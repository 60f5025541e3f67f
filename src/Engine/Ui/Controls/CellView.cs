namespace Sixfold.Engine;

/// <summary>A row of a <see cref="CellList"/>. It is handed out again and again with other content.</summary>
public class CellView : Component
{
    /// <summary>What it shows at the moment; -1 while it waits for its next use.</summary>
    public int DataIndex { get; internal set; } = -1;

    internal CellView? Template { get; set; }
}

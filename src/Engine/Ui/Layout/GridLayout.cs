using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Children in cells of one size, row by row from the upper left.</summary>
public sealed class GridLayout : LayoutGroup
{
    [Authored] private Vector2 cellSize = new(100);
    [Authored] private Vector2 spacing;
    [Authored] private int columns;
    [Authored] private int rows;
    [Authored] private bool fillsRows;

    public Vector2 CellSize { get => cellSize; set => Set(ref cellSize, value); }

    public Vector2 Spacing { get => spacing; set => Set(ref spacing, value); }

    /// <summary>So many in a row; 0 takes as many as fit.</summary>
    public int Columns { get => columns; set => Set(ref columns, value); }

    /// <summary>So many rows, filled column by column; counts while <see cref="Columns"/> is 0.</summary>
    public int Rows { get => rows; set => Set(ref rows, value); }

    /// <summary>Cells share what a row has left, so they are at least as wide as <see cref="CellSize"/>.</summary>
    public bool FillsRows { get => fillsRows; set => Set(ref fillsRows, value); }

    private protected override LayoutSize Measure(int axis)
    {
        Collect();
        var (across, down) = Shape();
        var count = axis == 0 ? across : down;
        var length = count * (cellSize[axis] + spacing[axis]) - (count > 0 ? spacing[axis] : 0) + PaddingOf(axis);
        var least = axis == 0 && columns == 0 && rows == 0 ? cellSize.X + PaddingOf(0) : length;
        return new LayoutSize(least, length, 0);
    }

    private protected override void LayOut(int axis)
    {
        var (across, down) = Shape();
        var count = axis == 0 ? across : down;
        var free = Math.Max(0, ((RectTransform)Transform).Size[axis] - PaddingOf(axis) - (count * (cellSize[axis] + spacing[axis]) - spacing[axis]));
        var fills = fillsRows && axis == 0 && count > 0;
        var size = cellSize[axis] + (fills ? free / count : 0);
        var start = PaddingBefore(axis) + (fills ? 0 : free * AlignmentOf(axis));
        for (var i = 0; i < Items.Count; i++)
        {
            var byColumn = columns == 0 && rows > 0;
            var cell = axis == 0 ? (byColumn ? i / down : i % across) : (byColumn ? i % down : i / across);
            Items[i].LayOut(axis, start + cell * (size + spacing[axis]), size);
        }
    }

    private (int Across, int Down) Shape()
    {
        var count = Items.Count;
        if (columns == 0 && rows > 0)
            return (Math.Max(1, (count + rows - 1) / rows), rows);
        var room = ((RectTransform)Transform).Size.X - PaddingOf(0) + spacing.X + 0.01f;
        var across = columns > 0 ? columns : Math.Max(1, (int)(room / Math.Max(1, cellSize.X + spacing.X)));
        return (across, (count + across - 1) / across);
    }
}

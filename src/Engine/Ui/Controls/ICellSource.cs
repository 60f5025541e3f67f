namespace Sixfold.Engine;

/// <summary>Fills a <see cref="CellList"/>.</summary>
public interface ICellSource
{
    int GetNumberOfCells(CellList list);

    /// <summary>Length along the list, in canvas units.</summary>
    float GetCellViewSize(CellList list, int dataIndex);

    /// <summary>A filled cell, made by <see cref="CellList.GetCellView"/>.</summary>
    CellView GetCellView(CellList list, int dataIndex, int cellIndex);
}

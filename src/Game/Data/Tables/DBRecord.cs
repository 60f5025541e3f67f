namespace Sixfold.Game.Data;

/// <summary>A record of a table of either database. Made by <see cref="DBTable.MakeRecord"/>, which gives it its table.</summary>
public abstract class DBRecord
{
    [DBField("id")] public int id;

    internal DBTable _parentTable = null!;
}

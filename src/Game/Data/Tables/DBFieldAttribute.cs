namespace Sixfold.Game.Data;

/// <summary>Declares a public field of a record type as stored under <see cref="name"/>.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DBFieldAttribute : Attribute
{
    public readonly string name;

    /// <summary>A protected field has a hash row beside its value row; without it the value is not believed.</summary>
    public readonly bool cheatProtected;

    /// <summary>
    /// The text that replaces a protected value that is not believed. "MaxDateTime" stands for
    /// <see cref="DBTable.MaxFutureDateTime"/>.
    /// </summary>
    public readonly string rollbackValue;

    public readonly bool serverReport;

    /// <param name="intValueOffset">Kept for the declarations that give it; has no effect.</param>
    public DBFieldAttribute(string name, int intValueOffset, bool cheatProtected, string rollbackValue, bool serverReport)
    {
        _ = intValueOffset;
        this.name = name;
        this.cheatProtected = cheatProtected;
        this.rollbackValue = rollbackValue;
        this.serverReport = serverReport;
    }

    public DBFieldAttribute(string name, bool serverReport = true)
        : this(name, 0, false, "", serverReport)
    {
    }
}

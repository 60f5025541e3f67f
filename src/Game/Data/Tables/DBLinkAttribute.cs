namespace Sixfold.Game.Data;

/// <summary>
/// Declares a public field that holds the first record of another table whose stored field
/// <see cref="remoteFieldName"/> equals this record's <see cref="localFieldName"/>, or null.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DBLinkAttribute(Type linkedTable, string localFieldName, string remoteFieldName) : Attribute
{
    public readonly Type linkedTable = linkedTable;
    public readonly string localFieldName = localFieldName;
    public readonly string remoteFieldName = remoteFieldName;
}

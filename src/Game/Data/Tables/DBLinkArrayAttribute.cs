namespace Sixfold.Game.Data;

/// <summary>
/// Declares a public array field that holds every record of another table whose stored field
/// <see cref="remoteFieldName"/> equals this record's <see cref="localFieldName"/>.
/// </summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class DBLinkArrayAttribute(Type linkedTable, string localFieldName, string remoteFieldName) : Attribute
{
    public readonly Type linkedTable = linkedTable;
    public readonly string localFieldName = localFieldName;
    public readonly string remoteFieldName = remoteFieldName;
}

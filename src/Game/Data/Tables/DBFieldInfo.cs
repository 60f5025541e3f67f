using System.Reflection;

namespace Sixfold.Game.Data;

/// <summary>A stored field of a record type: the member and its declaration.</summary>
public sealed class DBFieldInfo(FieldInfo info, DBFieldAttribute dbFieldAttribute)
{
    public readonly FieldInfo info = info;
    public readonly DBFieldAttribute dbFieldAttribute = dbFieldAttribute;

    /// <summary>The field's value as stored text, or null when the field holds null.</summary>
    public string? GetText(DBRecord record) => DBText.Write(info.GetValue(record));

    /// <summary>
    /// Reads the stored text into the field. A text that the field's type can't hold becomes the type's default,
    /// so that one bad value doesn't cost the table.
    /// </summary>
    public void SetText(DBRecord record, string text) => info.SetValue(record, DBText.Read(info.FieldType, text));
}

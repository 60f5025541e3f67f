namespace Sixfold.Game.Data;

/// <summary>One stored row: a field of a record, or a hash beside it.</summary>
internal readonly record struct DBRow(int Id, string Field, string Value);

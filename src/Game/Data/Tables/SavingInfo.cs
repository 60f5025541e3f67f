namespace Sixfold.Game.Data;

/// <summary>A record whose save waits for the end of the match.</summary>
public sealed record SavingInfo(WriteableDBRecord record, bool saveOnlyChanges);

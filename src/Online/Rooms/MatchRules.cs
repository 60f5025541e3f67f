namespace Sixfold.Online.Rooms;

/// <summary>Room properties by which a server sees how far a match is. Its master writes them, and could else take the match from everybody.</summary>
public sealed record MatchRules
{
    public required string StateProperty { get; init; }

    /// <summary>Values of <see cref="StateProperty"/> for a match that waits for players, loads, runs and is over. It only goes forward.</summary>
    public required IReadOnlyList<int> States { get; init; }

    /// <summary>On the room's clock; 0 until the match runs.</summary>
    public required string StartProperty { get; init; }

    /// <summary>1 keeps searches out.</summary>
    public required string ClosedProperty { get; init; }

    /// <summary>Properties that never change, or searches would be led into rooms that aren't what they seemed.</summary>
    public IReadOnlyCollection<string> FixedProperties { get; init; } = [];

    /// <summary>By which a player finds the match again that he has dropped out of: no other room has it.</summary>
    public string? TokenProperty { get; init; }

    /// <summary>All others that a match has, beside the teams. A room full of strange ones would have no place for points.</summary>
    public IReadOnlyCollection<string> OtherProperties { get; init; } = [];

    /// <summary>For which a match runs at least. Null for tests and developers, who end and close theirs whenever they like.</summary>
    public TimeSpan? Length { get; init; }

    /// <summary>For which searches are led into a running match.</summary>
    public TimeSpan OpenTime { get; init; }
}

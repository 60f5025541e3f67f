using System.Collections.Immutable;

namespace Sixfold.Online.Rooms;

/// <summary>What a room tells of its match, and which of that its master can't decide. Properties are named by their keys.</summary>
public sealed record MatchRules
{
    /// <summary>Holds how far the match is.</summary>
    public required string StateProperty { get; init; }

    /// <summary>The match waits for players, loads, runs, is over.</summary>
    public required ImmutableArray<int> States { get; init; }

    /// <summary>Seconds on the room's clock at which the match began; 0 before. The server writes the moment in which it hears of it.</summary>
    public required string StartProperty { get; init; }

    /// <summary>1 when searches for any room don't find it.</summary>
    public required string ClosedProperty { get; init; }

    /// <summary>By which a player finds the match again that he has dropped out of: no other room has it.</summary>
    public required string TokenProperty { get; init; }

    /// <summary>Properties that never change, or players would be led into rooms that aren't what they seemed.</summary>
    public required IReadOnlyCollection<string> FixedProperties { get; init; }

    /// <summary>All others that a match has, beside the teams. A room full of strange ones would have no place for points.</summary>
    public required IReadOnlyCollection<string> OtherProperties { get; init; }

    /// <summary>For which a match runs at least. Soon after, the server ends it.</summary>
    public required TimeSpan Length { get; init; }

    /// <summary>For which others come into a running match.</summary>
    public required TimeSpan OpenTime { get; init; }

    /// <summary>For which the master may be late with either, or the next one when he was lost just then.</summary>
    public required TimeSpan Delay { get; init; }

    /// <summary>The same for matches that end when their master likes, but no sooner than they begin.</summary>
    public MatchRules Hurried => this with { Length = TimeSpan.Zero, Delay = TimeSpan.FromDays(1) };
}

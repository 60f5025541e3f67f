namespace Sixfold.Online.Backend;

/// <param name="Position">From 0. Equal values rank in the order in which they were reached.</param>
public sealed record LeaderboardRow(int Position, int Value, string PlayerId, string? DisplayName, string? AvatarUrl);

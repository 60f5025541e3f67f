namespace Sixfold.Game.Services;

/// <summary>How a search ended.</summary>
public enum MatchMakingResult
{
    Matched = 0,
    Left = 1,
    Disconnected = 2,
}

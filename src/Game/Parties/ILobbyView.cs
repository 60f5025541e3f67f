namespace Sixfold.Game.Parties;

/// <summary>The lobby, for those who have something to tell the player there.</summary>
internal interface ILobbyView
{
    /// <summary>Its first screen is there, and nothing covers the way in or out.</summary>
    bool IsSeen { get; }
}

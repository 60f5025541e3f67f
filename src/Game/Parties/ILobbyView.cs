namespace Sixfold.Game.Parties;

/// <summary>The lobby's screen, for services that have something to tell the player there.</summary>
internal interface ILobbyView
{
    /// <summary>The lobby's first screen is shown, and no loading screen covers it.</summary>
    bool IsSeen { get; }
}

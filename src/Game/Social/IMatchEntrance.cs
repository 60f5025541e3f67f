namespace Sixfold.Game.Social;

/// <summary>What friends hear beside the player's status, by the service that leads them to him.</summary>
internal interface IMatchEntrance
{
    /// <summary>The player is in a match that friends can't join.</summary>
    bool IsJoinGameDisabled { get; }
}

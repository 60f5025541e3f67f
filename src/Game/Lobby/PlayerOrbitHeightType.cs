namespace Sixfold.Game.Lobby;

/// <summary>A part of the player's character, for a camera that shows his clothes.</summary>
public enum PlayerOrbitHeightType
{
    Head = 0,
    Torse = 1,
    Pants = 2,
    Full = 3,
}

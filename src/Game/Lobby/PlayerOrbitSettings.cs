using System.Numerics;

namespace Sixfold.Game.Lobby;

/// <summary>Where a camera stands to look at a part of the player's character.</summary>
public sealed class PlayerOrbitSettings
{
    public PlayerOrbitHeightType heightType;
    public Vector3 localCamPosition;
}

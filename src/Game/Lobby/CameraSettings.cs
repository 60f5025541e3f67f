using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>One view of the lobby.</summary>
public sealed class CameraSettings
{
    public LobbyCameraType CameraType;
    public Camera? Camera;

    /// <summary>What lies over this camera's picture; hidden while a case opens.</summary>
    public SceneObject? CameraCanvas;

    /// <summary>Only there while this view is chosen.</summary>
    public SceneObject[] CameraContent = [];

    /// <summary>Other places of the camera, by what of the player's character is looked at.</summary>
    public PlayerOrbitSettings[] playerOrbitSettings = [];

    /// <summary>Of the camera, seen from what it hangs on.</summary>
    [NotAuthored] public Vector3 DefaultPosition;
}

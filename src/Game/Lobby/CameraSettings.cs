using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>One view of the lobby.</summary>
public sealed class CameraSettings
{
    public LobbyCameraType CameraType;
    public Camera? Camera;

    /// <summary>Only there while this view is chosen.</summary>
    public SceneObject[] CameraContent = [];
}

namespace Sixfold.Game.Lobby;

/// <summary>The views of the lobby.</summary>
public enum LobbyCameraType
{
    LobbyCamera = 0,
    OrbitCamera = 1,
    FirstPersonCamera = 2,
    PinUpCamera = 3,
    CaseCamera = 4,
    DogCamera = 5,
    PlayerOrbitCamera = 6,
}

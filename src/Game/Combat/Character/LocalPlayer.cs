using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Makes a character a player's: on his own client it takes his input and his camera, on the others it only shows.</summary>
public sealed class LocalPlayer : DIPhotonPoolableBehaviour
{
    public PlayerInput? _input_controller;

    public FirstPersonObjects? fps_object;
}

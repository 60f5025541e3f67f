using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Makes a character a player's: on his own client it takes his input and his camera, on the others it only shows.</summary>
public sealed class LocalPlayer : DIPhotonPoolableBehaviour
{
    public PlayerInput? _input_controller;

    public FirstPersonObjects? fps_object;

    public ThirdPersonBody? body;

    protected override IEnumerator InitRoutine()
    {
        var isOwn = View is null or { IsMine: true };
        if (_input_controller is not null)
            _input_controller.Enabled = isOwn;
        body?.SetVisible(!isOwn);
        if (isOwn)
            World.Find<CameraController>()?.AttachCharacter(Owner);
        yield break;
    }
}

using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Lobby;

/// <summary>An area of the screen through which the lobby's dog can be patted.</summary>
public sealed class DogTouch : Component, IPointerClick
{
    /// <summary>Metres from the middle of the dog that still touch him.</summary>
    public float reach = 0.42f;

    /// <summary>Of his middle above the ground.</summary>
    public float height = 0.4f;

    void IPointerClick.OnPointerClick(PointerEvent pointer)
    {
        if (World.Find<LobbyDogAnimationHandler>() is not { } dog || Camera.Main is not { } camera)
            return;
        var (from, way) = camera.ScreenRay(pointer.Position);
        var middle = dog.Transform.Position + new Vector3(0, height, 0);
        var nearest = from + way * Vector3.Dot(middle - from, way);
        if (Vector3.Distance(nearest, middle) < reach)
            dog.Answer();
    }
}

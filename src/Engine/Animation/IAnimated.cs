namespace Sixfold.Engine;

/// <summary>Moved by the <see cref="AnimationModule"/> every frame.</summary>
internal interface IAnimated
{
    void Animate(float seconds);
}

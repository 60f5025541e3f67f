using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>The arrow over the wheel. Each edge of a sector that passes pushes it aside.</summary>
public sealed class WheelArrow : Component
{
    private const float Push = 24, BackSeconds = 0.18f;

    public AudioClip? tickSound;

    private Tween? swing;

    public void Tick()
    {
        UISoundType.ListRouletteTick.Play(tickSound);
        swing?.Stop();
        swing = Tween.Value(this, Push, 0, BackSeconds, Turn, Ease.OutBack);
    }

    private void Turn(float degrees) => Transform.LocalAngles = Transform.LocalAngles with { Z = degrees };
}

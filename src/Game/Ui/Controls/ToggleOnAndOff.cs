using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Makes its object blink. Only for whoever builds on the game, which itself uses <c>ClipPlayer</c>.</summary>
public sealed class ToggleOnAndOff : Component
{
    /// <summary>Seconds between looks at the wave that shows and hides it, and that wave's speed.</summary>
    public float frequency = 1;

    // Goes on while the object is hidden, or it would never come back.
    protected override void OnFirstFrame() => CallLater(Blink, frequency, frequency);

    private void Blink() => Owner.SetActive(Math.Sin(World.Clock.Now * frequency) > 0);
}

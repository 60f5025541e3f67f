using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Destroys its object after a while. Only for whoever builds on the game, which itself uses <c>CallLater</c>.</summary>
public sealed class DelayDestroyObjectController : Component
{
    /// <summary>Seconds of game time.</summary>
    public float delay_sec;

    private float timer_start;

    protected override void OnFrame()
    {
        timer_start += World.Clock.Delta;
        if (delay_sec <= timer_start)
            Owner.Destroy();
    }
}

using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>The levels that the player's volumes give, in decibels. Whatever plays sounds takes them up from here.</summary>
public sealed class MixerModule : WorldModule
{
    public float VolumeOfMusic { get; set; }

    public float VolumeOfSound { get; set; }
}

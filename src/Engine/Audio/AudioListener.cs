namespace Sixfold.Engine;

/// <summary>The ears. The last one switched on hears; without one it is the main camera.</summary>
public sealed class AudioListener : Component
{
    protected internal override void OnEnable() => World.Module<AudioModule>().Listeners.Add(this);

    protected internal override void OnDisable() => World.Module<AudioModule>().Listeners.Remove(this);
}

using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Throws out casings whenever it is taken from the pool, and goes back once they have come down.</summary>
public sealed class EjectParticleShell : Component
{
    /// <summary>False leaves the way back to others.</summary>
    public bool Pool = true;

    private ParticleSystem? _particle;
    private double m_RemoveTime;

    protected override void OnCreate() => _particle = Get<ParticleSystem>();

    protected override void OnEnable()
    {
        if (_particle is null)
            return;
        _particle.Play();
        m_RemoveTime = World.Clock.Now + _particle.lifetime.Y;
    }

    protected override void OnFrame()
    {
        if (Pool && World.Clock.Now > m_RemoveTime)
            ObjectPool.Return(Owner);
    }

    protected override void OnDisable() => _particle?.Stop(clears: true);
}

/*
 * Turns the events of a case's animation into effects: the drop and the opening each start a sound
 * with their particles and have their own stop. The sounds play even when no particle system is
 * set.
 */
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>On every case: dust, light and sounds at the moments that its animation names.</summary>
public sealed class CaseAnimationHandler : DIBehaviour
{
    public ParticleSystem? dropParticles;
    public ParticleSystem? openParticles;

    public void StartDropParticlesEvent()
    {
        UISoundType.CaseDrop.Play();
        dropParticles?.Play();
    }

    public void StopDropParticlesEvent() => dropParticles?.Stop();

    /// <summary>
    /// Also clears the particles already in the air, which the plain stop doesn't ask for.
    /// </summary>
    public void StopAndClearDropParticlesEvent() => dropParticles?.Stop(clears: true);

    public void StartOpenParticlesEvent()
    {
        UISoundType.CaseOpen.Play();
        openParticles?.Play();
    }

    public void StopOpenParticlesEvent() => openParticles?.Stop();

    public void PlaySoundUnlock() => UISoundType.CaseOpenLock.Play();
}

using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>A shot of adrenaline: for a while the view is clear and, if wanted, the weapon steady.</summary>
public sealed class Adrenaline : Ability
{
    private double end;

    /// <summary>The weapon spreads less until the end.</summary>
    public bool InfluenceOnSpread { get; private set; }

    /// <param name="time">Seconds.</param>
    /// <param name="influenceOnSpread">See <see cref="InfluenceOnSpread"/>.</param>
    public void InjectAdrenalin(float time, bool influenceOnSpread)
    {
        (end, InfluenceOnSpread) = (Time.Now + time, influenceOnSpread);
        if (GameSoundsData.Instance.Adrenalin is { } sound)
            AudioManager.Play(Locomotion.Camera?.Owner ?? Owner, sound);
        Start();
    }

    protected internal override void AbilityStarted() => NamedEvents.Execute(Owner, CharacterEvents.AdrenalinUse, true);

    protected internal override void Update()
    {
        if (Time.Now >= end)
            Stop();
    }

    protected internal override void AbilityStopped(bool force)
    {
        InfluenceOnSpread = false;
        NamedEvents.Execute(Owner, CharacterEvents.AdrenalinUse, false);
    }
}

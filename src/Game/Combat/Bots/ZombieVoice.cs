using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>What is heard of a zombie. A crowd groans by turns, so a dozen are hardly louder than one and leave room for the player's own sounds.</summary>
public sealed class ZombieVoice : DIBehaviour
{
    /// <summary>Seconds between the groans of all zombies together.</summary>
    private const float Turn = 0.9f;

    /// <summary>Seconds between two cries of pain, or the hits of a machine gun would cause dozens.</summary>
    private const float PainPause = 0.35f;

    /// <summary>Seconds between the barks of zombies that strike at the same time.</summary>
    private const float BlowPause = 0.25f;

    private static readonly PerWorld<double> nextTurn = new(), nextBlow = new();

    /// <summary>Where the sounds come from, with an <see cref="AudioSource"/> each that says how far they carry.</summary>
    public SceneObject? throat, feet;

    /// <summary>Near and from afar, at the sight of the player, at a blow, a hit and the end.</summary>
    public AudioClipSet groans = new(), farGroans = new(), snarls = new(), blows = new(), pains = new(), ends = new();

    /// <summary>It limps: a step and a dragged foot by turns.</summary>
    public AudioClipSet steps = new(), drags = new();

    /// <summary>Metres to the player's ear up to which the near groans are heard.</summary>
    public float nearDistance = 10;

    /// <summary>Metres at which it snarls, once in a life.</summary>
    public float noticeDistance = 13;

    /// <summary>Metres on the ground for one step.</summary>
    public float stepLength = 0.95f;

    /// <summary>Seconds between two groans of one zombie.</summary>
    public Vector2 pause = new(3.5f, 8);

    private NavAgent? agent;
    private double nextGroan, nextPain;
    private float way;
    private bool hasNoticed;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        agent = Get<NavAgent>();
        // Give each zombie a slightly different voice.
        if (throat?.Get<AudioSource>() is { } source)
            source.Pitch = URandom.audio.Range(0.88f, 1.1f);
        NamedEvents.Register(Owner, CharacterEvents.Respawn, OnRespawn);
        NamedEvents.Register(Owner, CharacterEvents.Strike, OnStrike);
        NamedEvents.Register(Owner, CharacterEvents.Damage, OnDamage);
        NamedEvents.Register(Owner, CharacterEvents.Death, OnDeath);
        OnRespawn();
    }

    protected override void OnFrame()
    {
        if (agent is not { Enabled: true, IsStopped: false } || GameModeManager.CurrentGameMode is { CurrentGameState: not GameState.Play })
            return;
        Walk(agent.Velocity.Length());
        if (Time.Now < nextTurn.Value || World.Module<CameraModule>().Main is not { } ear)
            return;
        var distance = Vector3.Distance(ear.Transform.Position, Transform.Position);
        if (!hasNoticed && distance < noticeDistance)
        {
            hasNoticed = true;
            Say(snarls);
        }
        else if (Time.Now >= nextGroan)
        {
            Say(distance < nearDistance ? groans : farGroans);
        }
    }

    private void Walk(float speed)
    {
        var before = (int)way;
        way = (way + speed * Time.Delta / stepLength) % 2;
        if ((int)way != before && feet is not null)
            (before == 0 ? steps : drags).Play(feet);
    }

    private void Say(AudioClipSet what)
    {
        nextTurn.Value = Time.Now + Turn;
        nextGroan = Time.Now + URandom.audio.Range(pause.X, pause.Y);
        Cry(what);
    }

    private void Cry(AudioClipSet what)
    {
        if (throat is not null)
            what.Play(throat);
    }

    private void OnRespawn() => (hasNoticed, nextGroan) = (false, Time.Now + URandom.audio.Range(0.5f, pause.X));

    private void OnStrike()
    {
        if (Time.Now < nextBlow.Value)
            return;
        nextBlow.Value = Time.Now + BlowPause;
        Cry(blows);
    }

    private void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        // Only the death cry is heard for the last hit.
        if (Time.Now < nextPain || Get<Health>() is not { } health || !health.IsAlive())
            return;
        nextPain = Time.Now + PainPause;
        Cry(pains);
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker) => Cry(ends);
}

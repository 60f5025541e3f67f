using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>
/// Shows the player who is hit where the hit came from: the edges of the view redden, and an arc around the middle points at the attacker.
/// While little health is left, the edges throb.
/// </summary>
public sealed class DamageIndicatorMonitor : CharacterMonitor
{
    /// <summary>Seconds that an arc stays.</summary>
    private const float ShownTime = 1.6f;

    /// <summary>Harm in points that reddens the edges fully.</summary>
    private const float FullHarm = 40;

    /// <summary>Share of the health below which it is low.</summary>
    private const float LowHealth = 0.3f;

    /// <summary>Turned about the middle; at rest they point upwards. Each belongs to one attacker.</summary>
    public List<CanvasGroup> arcs = [];

    public CanvasGroup? edges;

    private SceneObject?[] attackers = [];
    private Vector3[] places = [];
    private double[] ends = [];
    private Health? health;

    /// <summary>As often as a heart beats.</summary>
    private float Throb => health is { HealthValue: > 0 } own && own.HealthValue < own.MaxHealthValue * LowHealth ? 0.35f + 0.2f * (float)Math.Sin(Time.Now * 9) : 0;

    protected override void OnAppInitialized()
    {
        (attackers, places, ends) = (new SceneObject?[arcs.Count], new Vector3[arcs.Count], new double[arcs.Count]);
        base.OnAppInitialized();
    }

    protected override void OnAttachCharacter(SceneObject? character)
    {
        health = character?.Get<Health>();
        Clear();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Clear();
    }

    protected override void PoolLateUpdate()
    {
        if (edges is not null && Math.Max(Throb, edges.Alpha - Time.Delta * 1.4f) is var alpha && alpha != edges.Alpha)
            edges.Alpha = alpha;
        for (var i = 0; i < arcs.Count; i++)
        {
            if (arcs[i].Alpha <= 0)
                continue;
            arcs[i].Alpha = Math.Clamp(Time.Until(ends[i]) / (ShownTime * 0.5f), 0, 1);
            Turn(i);
        }
    }

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, CharacterEvents.HealthDamage, OnHarm);
        ears.Hear(character, CharacterEvents.ShieldDamage, OnHarm);
    }

    private void OnHarm(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        edges?.Alpha = Math.Min(1, edges.Alpha + Math.Max(0.25f, amount / FullHarm));
        if (attacker is null || attacker == Character || arcs.Count == 0)
            return;
        var at = ChooseArc(attacker);
        (attackers[at], places[at], ends[at]) = (attacker, attacker.Transform.Position, Time.Now + ShownTime);
        arcs[at].Alpha = 1;
        Turn(at);
    }

    /// <summary>The arc that this attacker has already, or else the one that has been shown longest.</summary>
    private int ChooseArc(SceneObject attacker)
    {
        var oldest = 0;
        for (var i = 0; i < arcs.Count; i++)
        {
            if (attackers[i] == attacker)
                return i;
            if (ends[i] < ends[oldest])
                oldest = i;
        }
        return oldest;
    }

    /// <summary>Turns the arc with the player's view. It doesn't follow the attacker, whom the player may not see.</summary>
    private void Turn(int arc)
    {
        if (CameraObject?.Transform is not { } eyes)
            return;
        var way = places[arc] - eyes.Position;
        var ahead = eyes.Forward;
        var angle = MathF.Atan2(ahead.X * way.Z - ahead.Z * way.X, ahead.X * way.X + ahead.Z * way.Z);
        arcs[arc].Transform.LocalAngles = new Vector3(0, 0, -float.RadiansToDegrees(angle));
    }

    private void Clear()
    {
        edges?.Alpha = 0;
        foreach (var arc in arcs)
            arc.Alpha = 0;
        Array.Clear(attackers);
        Array.Clear(ends);
    }
}

using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>
/// Of two who shoot each other, the one whose last hit passed the server first lives: a shot doesn't count if its shooter had fallen by then. All
/// clients judge by that one order, so they agree. A grenade bursts all the same.
/// </summary>
public partial class Health
{
    /// <summary>Seconds that the news of the death may take after the last hit. If none comes, the character still lives.</summary>
    internal const float LongestDoubt = 1;

    /// <summary>
    /// Shots of this character that passed the server after its last hit, and what it told of its health. Whether it had fallen is certain only
    /// once its own client tells of the death, so they wait for that.
    /// </summary>
    private readonly List<Action> lateShots = [];

    /// <summary>This client's last hit on the living character, by the count of its calls.</summary>
    private int lastOwnHit;

    /// <summary>Until when late shots wait; 0 as long as none has come since the last hit.</summary>
    private double doubtEnd;

    /// <summary>Whom this character has hit last of all so that no health was left.</summary>
    private Health? lastVictim;

    /// <summary>This client's hits have passed the server, too, so whatever runs now came after them.</summary>
    private bool HasFallenForAll => !IsAlive() && lastOwnHit <= Network.Client.CallsPassed;

    /// <param name="shot">What the character's shot or word does. It runs later, if at all.</param>
    /// <returns>False when it counts now.</returns>
    internal bool Withholds(Action shot)
    {
        if (!HasFallenForAll)
            return false;
        if (IsDeclaredDead)
            return true;
        // Not from the hit on: a line that stood still brings the shots long after it, and the news of the death right behind them.
        if (doubtEnd == 0)
        {
            doubtEnd = Time.Now + LongestDoubt;
            CancelCalls(SettleLateShots);
            CallLater(SettleLateShots, LongestDoubt);
        }
        if (Time.Now >= doubtEnd)
            return false;
        lateShots.Add(shot);
        return true;
    }

    /// <summary>The character lives after all, and so do its shots.</summary>
    private void SettleLateShots()
    {
        var shots = lateShots.ToArray();
        lateShots.Clear();
        foreach (var shot in shots)
            shot();
    }

    /// <summary>
    /// The character falls here by a hit that passed the server before its own last shots. Whoever seemed to have fallen by those stands.
    /// </summary>
    private void TakeBackLateShots()
    {
        if (lastVictim is not { IsControlledHere: false, IsDeclaredDead: false } victim || victim.IsAlive() || victim.HasFallenForAll
            || victim.mortalHit.Attacker != Owner || HitRules.IsGrenade(victim.mortalHit.Weapon))
            return;
        victim.Excess = 0;
        if (victim.HealthAttribute is { } health)
            health.Value += victim.mortalHit.Harm;
    }
}

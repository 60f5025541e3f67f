using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Lobby;

/// <summary>Lets a body that stands and waits do some little thing now and then.</summary>
public sealed class IdleHabits : Component
{
    private const float BlendSeconds = 0.3f;

    /// <summary>The state of its animation in which it waits.</summary>
    public string rest = "";

    /// <summary>States that lead back to it by themselves.</summary>
    public List<string> habits = [];

    /// <summary>Seconds between two of them, at least and at most.</summary>
    public float shortest = 5, longest = 11;

    protected override void OnEnable() => StartRoutine(Live());

    private IEnumerator Live()
    {
        for (var last = -1; habits.Count > 0;)
        {
            yield return Wait.Seconds(URandom.visual.Range(shortest, longest));
            // Never the same twice in a row.
            last = (last + 1 + URandom.visual.Range(0, Math.Max(1, habits.Count - 1))) % habits.Count;
            // The body may have been exchanged, if the fighter was dressed anew.
            if (Owner.GetInChildren<Animator>() is { } body)
                for (var layer = 0; body.CurrentState(layer) is { Length: > 0 } state; layer++)
                    if (state == rest)
                        body.Play(habits[last], layer, blend: BlendSeconds);
        }
    }
}

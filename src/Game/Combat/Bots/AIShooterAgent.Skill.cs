using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>How hard a bot is to beat.</summary>
public sealed partial class AIShooterAgent
{
    /// <summary>Seconds. Nobody answers sooner, however good he is.</summary>
    private const float QuickestReaction = 0.15f;

    /// <summary>The slowest answer, as a factor on the quickest.</summary>
    private const float Slowness = 1.8f;

    /// <summary>How much better or worse than usual somebody may be in one life.</summary>
    private const float Mood = 0.15f;

    /// <summary>Seconds from seeing a foe to turning to him, by rank.</summary>
    [Authored] private Curve reaction = Curve.Parse("1 0.55, 10 0.3");

    /// <summary>Degrees that it aims off at most, by rank.</summary>
    [Authored] private Curve aimError = Curve.Parse("1 5.2, 10 3.8");

    /// <summary>Factor on both by the <see cref="PlayerForm"/> of the people in the match.</summary>
    [Authored] private Curve ease = Curve.Parse("-100 2.5, 0 1, 80 0.08, 100 0.02");

    /// <summary>Sets a tree's variables for the fighter's next life.</summary>
    public void Teach(BehaviorTree tree, PlayerGameInfo info)
    {
        var factor = ease.Evaluate(game_service.gameMode?.PeoplesForm ?? 0) * URandom.gameplay.Range(1 - Mood, 1 + Mood);
        var quickest = Math.Max(reaction.Evaluate(info.rank) * factor, QuickestReaction);
        tree.SetVariable("Reaction", quickest);
        tree.SetVariable("SlowReaction", quickest * Slowness);
        tree.SetVariable("AimError", aimError.Evaluate(info.rank) * factor);
        // Nobody knows where his last foe is by now.
        tree.SetVariable<SceneObject?>("Target", null);
    }

    private void BeginLife()
    {
        if (player_game_info is { } info && Get<BehaviorTree>() is { } tree)
            Teach(tree, info);
    }
}

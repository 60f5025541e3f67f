using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>How hard a bot is to beat.</summary>
public sealed partial class AIShooterAgent
{
    /// <summary>The slowest answer, as a factor on the quickest.</summary>
    private const float Slowness = 1.8f;

    /// <summary>How much better or worse than usual somebody may be in one life.</summary>
    private const float Mood = 0.15f;

    /// <summary>Seconds from seeing a foe to turning to him, by rank.</summary>
    [Authored] private Curve reaction = Curve.Parse("1 0.55, 10 0.3");

    /// <summary>Degrees that it aims off at most, by rank.</summary>
    [Authored] private Curve aimError = Curve.Parse("1 5.2, 10 3.8");

    /// <summary>Factor on that while it aims at a person who has a hard time, by rank: beginners are to have time to answer.</summary>
    public Curve mercy = Curve.Parse("1 2.2, 10 1");

    /// <summary>Factor on both by the points that its team is ahead: who leads takes it easy, so a match stays open.</summary>
    [Authored] private Curve ease = Curve.Parse("-4 0.65, 0 1, 4 1.5");

    /// <summary>Sets a tree's variables for the fighter's next life.</summary>
    public void Teach(BehaviorTree tree, PlayerGameInfo info)
    {
        var points = game_service.gameMode?.TeamPoints ?? [0, 0];
        var factor = ease.Evaluate(points[info.team] - points[1 - info.team]) * URandom.gameplay.Range(1 - Mood, 1 + Mood);
        var quickest = reaction.Evaluate(info.rank) * factor;
        tree.SetVariable("Reaction", quickest);
        tree.SetVariable("SlowReaction", quickest * Slowness);
        tree.SetVariable("AimError", aimError.Evaluate(info.rank) * factor);
        tree.SetVariable("Mercy", mercy.Evaluate(info.rank));
        // Nobody knows where his last foe is by now.
        tree.SetVariable<SceneObject?>("Target", null);
    }

    private void BeginLife()
    {
        if (player_game_info is { } info && Get<BehaviorTree>() is { } tree)
            Teach(tree, info);
    }
}

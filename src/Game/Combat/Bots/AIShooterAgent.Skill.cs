using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>How hard a bot is to beat.</summary>
public sealed partial class AIShooterAgent
{
    /// <summary>Seconds. However good a bot is, it doesn't react faster.</summary>
    private const float QuickestReaction = 0.15f;

    /// <summary>The slowest reaction, as a factor on the quickest.</summary>
    private const float Slowness = 1.8f;

    /// <summary>How much better or worse than usual a bot may be in one life, as a share.</summary>
    private const float Mood = 0.15f;

    /// <summary>Seconds from seeing an enemy to turning towards it, by the bot's rank.</summary>
    [Authored] private Curve reaction = Curve.Parse("1 0.55, 10 0.3");

    /// <summary>Degrees that it aims off at most, by rank.</summary>
    [Authored] private Curve aimError = Curve.Parse("1 5.2, 10 3.8");

    /// <summary>Factor on both by the <see cref="PlayerForm"/> of the people in the match.</summary>
    [Authored] private Curve ease = Curve.Parse("-100 2.5, 0 1.3, 80 0.08, 100 0.02");

    /// <summary>Sets a tree's variables for the fighter's next life.</summary>
    public void Teach(BehaviorTree tree, PlayerGameInfo info)
    {
        var factor = ease.Evaluate(game_service.gameMode?.PeoplesForm ?? 0) * URandom.gameplay.Range(1 - Mood, 1 + Mood);
        var quickest = Math.Max(reaction.Evaluate(info.rank) * factor, QuickestReaction);
        tree.SetVariable("Reaction", quickest);
        tree.SetVariable("SlowReaction", quickest * Slowness);
        tree.SetVariable("AimError", aimError.Evaluate(info.rank) * factor);
        // Forget the target of the last life: it has moved on since.
        tree.SetVariable<SceneObject?>("Target", null);
    }

    private void BeginLife()
    {
        ShuffleEnemies();
        if (player_game_info is { } info && Get<BehaviorTree>() is { } tree)
            Teach(tree, info);
    }

    /// <summary>Of several enemies a bot fights the first that it sees. In the order in which they came, that would mostly be the player.</summary>
    private void ShuffleEnemies()
    {
        var enemies = EnemyList.ToArray();
        enemies.Reshuffle();
        EnemyList.Clear();
        foreach (var (id, health) in enemies)
            EnemyList.Add(id, health);
    }
}

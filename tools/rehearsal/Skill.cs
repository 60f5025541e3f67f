using Sixfold.Game.Combat;

namespace Sixfold.Rehearsal;

/// <summary>How well a scripted player plays.</summary>
/// <param name="Reaction">Seconds that the player takes from seeing an enemy to turning.</param>
/// <param name="AimError">Degrees that the player's aim is off.</param>
public sealed record Skill(float Reaction, float AimError)
{
    public const string AmongBots = "Rehearsal/Player";
    public const string AmongZombies = "Rehearsal/Survivor";

    /// <summary>Lets a fighter behave like such a player.</summary>
    public void Learn(BehaviorTree tree, string plan = AmongBots)
    {
        tree.Tree = tree.World.Content.Load<TreePlan>(plan);
        // Another name than the bots' variable has, which is set anew for each life.
        tree.SetVariable("Delay", Reaction);
        tree.SetVariable("Error", AimError);
    }

    public override string ToString() => $"A player who takes {Reaction} s and aims {AimError} degrees off";
}

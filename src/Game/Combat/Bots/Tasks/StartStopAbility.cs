using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Starts or stops one of a character's abilities.</summary>
public sealed class StartStopAbility : TreeTask
{
    /// <summary>Null for the character that runs the tree.</summary>
    public SharedVariable<SceneObject?> character = new();

    /// <summary>The ability's class, such as "Jump".</summary>
    public SharedVariable<string> AbilityType = new("");

    /// <summary>Its place among the character's abilities when several are of the class; -1 takes the first.</summary>
    public SharedVariable<int> PriorityIndex = new(-1);

    /// <summary>False stops it.</summary>
    public SharedVariable<bool> Start = new(true);

    public SharedVariable<bool> AlwaysReturnSuccess = new();

    private SceneObject? known;
    private CharacterLocomotion? locomotion;
    private Ability? ability;

    protected override void OnStart()
    {
        var thing = character.Value.Exists() ? character.Value : Owner;
        if (thing == known)
            return;
        known = thing;
        locomotion = thing.Get<CharacterLocomotion>();
        ability = Find(locomotion?.Abilities ?? []) ?? ability;
    }

    protected override TreeStatus OnUpdate()
    {
        if (ability is null || locomotion is null)
            return TreeStatus.Failure;
        var isDone = Start.Value ? locomotion.TryStartAbility(ability) : locomotion.TryStopAbility(ability);
        return isDone || AlwaysReturnSuccess.Value ? TreeStatus.Success : TreeStatus.Failure;
    }

    protected internal override void OnTreeComplete() => known = null;

    protected internal override void OnReset() => known = null;

    private Ability? Find(IReadOnlyList<Ability> abilities)
    {
        Ability? first = null;
        var count = 0;
        foreach (var candidate in abilities)
        {
            if (candidate.GetType().Name != AbilityType.Value)
                continue;
            first ??= candidate;
            count++;
            if (candidate.Index == PriorityIndex.Value)
                return candidate;
        }
        return count == 1 || PriorityIndex.Value == -1 ? first : null;
    }
}

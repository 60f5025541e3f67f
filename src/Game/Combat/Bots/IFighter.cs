namespace Sixfold.Game.Combat;

/// <summary>What the tasks of a behaviour tree ask of the fighter that runs it.</summary>
public interface IFighter
{
    /// <summary>The fighter's enemies, by the ids of their records.</summary>
    Dictionary<int, Health> EnemyList { get; }

    /// <summary>The fighter has reached or given up the zone it was on its way to.</summary>
    bool InBattleZone { get; set; }

    /// <summary>Metres that the fighter's weapon reaches.</summary>
    float AttackDistance { get; }
}

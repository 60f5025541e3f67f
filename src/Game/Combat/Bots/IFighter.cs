namespace Sixfold.Game.Combat;

/// <summary>What the tasks of a fighter's tree ask of his object.</summary>
public interface IFighter
{
    /// <summary>Whom he may fight, by the id of their records.</summary>
    Dictionary<int, Health> EnemyList { get; }

    /// <summary>He has reached or given up the zone he was on his way to.</summary>
    bool InBattleZone { get; set; }

    /// <summary>Metres that his weapon reaches.</summary>
    float AttackDistance { get; }
}

using System.Numerics;

namespace Sixfold.Rehearsal;

/// <summary>What happened in one match.</summary>
public sealed class MatchReport
{
    /// <summary>Where everyone alive stood, four times a second.</summary>
    public List<Vector3> Steps { get; } = [];

    /// <summary>Where a shot came from and whom it hit.</summary>
    public List<(Vector3 From, Vector3 To)> Hits { get; } = [];

    public List<Fall> Falls { get; } = [];

    /// <summary>How many points team 0 was ahead, once a second.</summary>
    public List<int> Leads { get; } = [];

    /// <summary>What should never happen: somebody stuck, off the ground or dead at once.</summary>
    public List<Fault> Faults { get; } = [];

    public Looks Looks { get; } = new();

    /// <summary>The level's battle zones, and how many hits fell near each.</summary>
    public Dictionary<string, (Vector3 Place, int Hits)> Zones { get; } = [];

    /// <summary>Of team 0 and team 1.</summary>
    public int[] Points { get; set; } = [0, 0];

    /// <summary>The longest time in seconds that a fighter walked about without an enemy in sight.</summary>
    public float LongestLull { get; set; }

    /// <summary>The player's own kills and deaths, and the lead of the player's team at the end.</summary>
    public (int Kills, int Deaths, int Lead) Player { get; set; }

    /// <summary>Errors that the game logged.</summary>
    public List<string> Errors { get; } = [];

    /// <summary>Real seconds that it took.</summary>
    public double Duration { get; set; }
}

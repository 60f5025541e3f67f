namespace Sixfold.Rehearsal;

/// <summary>How often somebody looked wrong in a match.</summary>
public sealed class Looks
{
    public int Lives { get; set; }

    /// <summary>Lives that began in clear line of a near foe.</summary>
    public int Seen { get; set; }

    /// <summary>Turns that no body makes.</summary>
    public int Whips { get; set; }

    public int Shots { get; set; }

    /// <summary>Shots that went elsewhere than the body looked.</summary>
    public int Aside { get; set; }

    /// <summary>Dead ones who have come to rest.</summary>
    public int Bodies { get; set; }

    /// <summary>Of them, those with head, hand or foot in a wall.</summary>
    public int InWalls { get; set; }

    /// <summary>Metres that each dead one still moved.</summary>
    public List<float> Glides { get; } = [];
}

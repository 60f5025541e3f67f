using System.Numerics;

namespace Sixfold.Rehearsal;

/// <summary>One death, and the fight that it ended.</summary>
public sealed record Fall
{
    public required Vector3 Place { get; init; }

    /// <summary>What the killer held; null for a death by nobody's hand.</summary>
    public string? Gun { get; init; }

    /// <summary>What the dead one held.</summary>
    public string? OwnGun { get; init; }

    /// <summary>Metres between both.</summary>
    public float Distance { get; init; }

    /// <summary>Seconds since he came.</summary>
    public float Life { get; init; }

    /// <summary>Seconds since the first of the hits that he died of.</summary>
    public float Fight { get; init; }

    /// <summary>That first hit came from where he didn't look.</summary>
    public bool IsFromBehind { get; init; }

    /// <summary>He had his back to the killer when he fell.</summary>
    public bool IsTurnedAway { get; init; }

    /// <summary>He fired too, from then on.</summary>
    public bool IsAnswered { get; init; }

    /// <summary>How many had hit him.</summary>
    public int Foes { get; init; }

    /// <summary>He still saw the place where he had come in.</summary>
    public bool IsAtHome { get; init; }
}

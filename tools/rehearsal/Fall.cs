using System.Numerics;

namespace Sixfold.Rehearsal;

/// <summary>One death, and the fight that it ended.</summary>
public sealed record Fall
{
    public required Vector3 Place { get; init; }

    /// <summary>What killed; null for a death by nobody's hand.</summary>
    public string? Gun { get; init; }

    /// <summary>What the victim held.</summary>
    public string? OwnGun { get; init; }

    /// <summary>Metres between both.</summary>
    public float Distance { get; init; }

    /// <summary>Seconds since the victim's life began.</summary>
    public float Life { get; init; }

    /// <summary>Seconds since the first of the hits that the victim died of.</summary>
    public float Fight { get; init; }

    /// <summary>That first hit came from outside the victim's view.</summary>
    public bool IsFromBehind { get; init; }

    /// <summary>The victim's back was turned to the killer.</summary>
    public bool IsTurnedAway { get; init; }

    /// <summary>The victim fired too, after the first hit.</summary>
    public bool IsAnswered { get; init; }

    /// <summary>How many enemies had hit the victim.</summary>
    public int Foes { get; init; }

    /// <summary>The victim still saw the place where its life began.</summary>
    public bool IsAtHome { get; init; }
}

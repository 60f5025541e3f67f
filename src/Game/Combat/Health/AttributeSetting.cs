namespace Sixfold.Game.Combat;

/// <summary>What a template says of an <see cref="Attribute"/>.</summary>
public sealed class AttributeSetting
{
    public string Name = "";
    public float MinValue;
    public float MaxValue = 100;

    /// <summary>The value at the start of each life.</summary>
    public float StartValue = 100;

    public AutoUpdateValueType AutoUpdateValueType;

    /// <summary>Seconds from the start of a life until the value begins to change by itself.</summary>
    public float AutoUpdateStartDelay = 1;

    /// <summary>Seconds between two steps of <see cref="AutoUpdateAmount"/>.</summary>
    public float AutoUpdateInterval = 1;

    public float AutoUpdateAmount = 1;
}

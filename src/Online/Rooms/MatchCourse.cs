namespace Sixfold.Online.Rooms;

/// <summary>
/// How far a room's match is. Its master takes it forward, on the server's clock, and can neither end it before its time nor let it run on, so
/// whoever fights in it reads a result.
/// </summary>
/// <param name="properties">The room's own.</param>
internal sealed class MatchCourse(MatchRules rules, IReadOnlyDictionary<string, object?> properties)
{
    // Places in MatchRules.States.
    private const int Running = 2;
    private const int Over = 3;

    /// <summary>Whether a room can be made with these properties.</summary>
    public bool CanBegin => Start == 0 && Step < Over && properties.All(one => Knows(one.Key, one.Value));

    private int Step => StepOf(properties.GetValueOrDefault(rules.StateProperty));

    /// <summary>0 before the match runs.</summary>
    private float Start => properties.GetValueOrDefault(rules.StartProperty) as float? ?? 0;

    /// <summary>The match begins when the server hears of it, whatever the master writes.</summary>
    public void SetClock(Dictionary<string, object?> changes, double time)
    {
        if (changes.ContainsKey(rules.StartProperty))
            changes[rules.StartProperty] = (float)time;
    }

    /// <param name="time">On the room's clock.</param>
    public bool Allows(string key, object? value, double time)
    {
        if (key == rules.StateProperty)
            return StepOf(value) >= Step && (StepOf(value) < Over || HasRun(rules.Length, time));

        if (key == rules.StartProperty)
            return Step == Running && Start == 0;

        if (key == rules.ClosedProperty && IsLate(time))
            return value is 1;

        return Knows(key, value) && (!rules.FixedProperties.Contains(key) || Equals(value, properties.GetValueOrDefault(key)));
    }

    /// <summary>What the master should have done by now.</summary>
    public (string Key, int Value)? FindOverdue(double time)
    {
        if (Step < Over && HasRun(rules.Length + rules.Delay, time))
            return (rules.StateProperty, rules.States[Over]);

        return properties.GetValueOrDefault(rules.ClosedProperty) is not 1 && IsLate(time) ? (rules.ClosedProperty, 1) : null;
    }

    /// <summary>Nobody else is led into the match any more.</summary>
    private bool IsLate(double time) => HasRun(rules.OpenTime + rules.Delay, time);

    private bool HasRun(TimeSpan length, double time) => Start > 0 && time - Start >= length.TotalSeconds;

    private bool Knows(string key, object? value) => value is null or int or float or string { Length: <= 64 } or int[] { Length: <= 2 }
        && (key == rules.StateProperty || key == rules.StartProperty || rules.FixedProperties.Contains(key) || rules.OtherProperties.Contains(key));

    /// <summary>-1 for no state of a match.</summary>
    private int StepOf(object? state) => state is int number ? rules.States.IndexOf(number) : -1;
}

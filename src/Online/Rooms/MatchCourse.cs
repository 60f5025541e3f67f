namespace Sixfold.Online.Rooms;

/// <summary>
/// How far a room's match is. The master takes it forward, and can neither end nor close it before its time. So whoever came has a match there, and
/// others find the way to him, whatever becomes of the master.
/// </summary>
/// <param name="rules">Null where rooms have no matches.</param>
/// <param name="properties">The room's own.</param>
internal sealed class MatchCourse(MatchRules? rules, Dictionary<string, object?> properties)
{
    // Places in MatchRules.States.
    private const int Waiting = 0;
    private const int Running = 2;
    private const int Over = 3;

    /// <summary>Seconds in which the next master ends a match whose last one was lost just then.</summary>
    private const int Delay = 8;

    /// <summary>On the room's clock; null before the match runs.</summary>
    private double? begun;

    /// <summary>It waits for players.</summary>
    public bool IsWaiting => Step == Waiting;

    /// <summary>Its clock runs, or has run. Also true in a room without a match.</summary>
    public bool HasBegun => Step switch { null or Over => true, Running => HasStart, _ => false };

    public bool IsOver => Step == Over;

    /// <summary>Nobody needs to find the room any more.</summary>
    public bool MayClose => rules?.Length is null || Step is null or Over;

    /// <summary>Null in a room without a match.</summary>
    private int? Step => rules is not null && properties.TryGetValue(rules.StateProperty, out var state) ? StepOf(state) : null;

    private bool HasStart => properties.GetValueOrDefault(rules!.StartProperty) is not (null or 0f);

    /// <summary>Whether a room can be made with these properties.</summary>
    public static bool CanBegin(MatchRules? rules, IReadOnlyDictionary<string, object?> properties) =>
        rules?.Length is null || !properties.TryGetValue(rules.StateProperty, out var state)
        || properties.All(one => Knows(rules, one.Key, one.Value)) && (rules.States.Take(Running).Contains(state as int? ?? -1) && properties.GetValueOrDefault(rules.StartProperty) is null or 0f
            && rules.FixedProperties.All(key => properties.GetValueOrDefault(key) is int));

    /// <summary>Whether a match has such a property, beside the teams.</summary>
    public static bool Knows(MatchRules? rules, string key, object? value) =>
        rules?.Length is null || (value is null or int or float or string { Length: <= 64 } or int[] { Length: <= 2 }
            && (key == rules.StateProperty || key == rules.StartProperty || key == rules.ClosedProperty || key == rules.TokenProperty || rules.FixedProperties.Contains(key) || rules.OtherProperties.Contains(key)));

    /// <summary>Its master should have ended it.</summary>
    public bool IsOverdue(double time) => Step == Running && properties.GetValueOrDefault(rules!.StartProperty) is float start and > 0
        && time - start > rules.Length?.TotalSeconds + Delay;

    public bool IsLate(double time) => rules?.Length is not null && time - begun > rules.OpenTime.TotalSeconds;

    public bool Allows(IReadOnlyDictionary<string, object?> changes, double time)
    {
        if (rules is null)
            return true;

        foreach (var (key, value) in changes)
        {
            if ((rules.FixedProperties.Contains(key) && !Equals(value, properties.GetValueOrDefault(key))) || (rules.Length is { } length && !IsDue(key, value, time, length)))
                return false;
        }

        return true;
    }

    /// <summary>Call it with what is allowed. The match starts when the server hears of it, whatever the master writes.</summary>
    public void Note(Dictionary<string, object?> changes, double time)
    {
        if (rules?.Length is null)
            return;

        if (Step == Running)
            begun ??= time;

        if (changes.ContainsKey(rules.StartProperty))
            changes[rules.StartProperty] = properties[rules.StartProperty] = (float)time;
    }

    private bool IsDue(string key, object? value, double time, TimeSpan length)
    {
        if (key == rules!.StateProperty)
            return StepOf(value) is { } next && next >= Step && (next < Over || time - begun >= length.TotalSeconds);

        if (key == rules.StartProperty)
            return Step == Running && !HasStart;

        return key != rules.TokenProperty && (key != rules.ClosedProperty || value is 0 || IsLate(time));
    }

    /// <summary>Null for no state of a match.</summary>
    private int? StepOf(object? state)
    {
        for (var step = 0; step < rules!.States.Count; step++)
        {
            if (state is int number && number == rules.States[step])
                return step;
        }

        return null;
    }
}

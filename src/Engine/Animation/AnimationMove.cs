using System.Globalization;

namespace Sixfold.Engine;

/// <summary>A way from one state to another.</summary>
public sealed class AnimationMove
{
    public string to = "";

    /// <summary>All must hold: "Speed &gt; 0.1, Grounded, !Death, Item = 6". Empty holds always.</summary>
    public string when = "";

    /// <summary>Only once this fraction of the state has played; 1 is its end.</summary>
    public float after;

    /// <summary>Seconds in which one pose becomes the other.</summary>
    public float blend = 0.15f;

    /// <summary>May lead from a state to itself, which then starts anew.</summary>
    public bool again;

    private Condition[] conditions = [];

    internal void Prepare(List<AnimatorParameter> parameters) =>
        conditions = [.. when.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries).Select(text => Read(text, parameters))];

    /// <param name="values">Of the parameters, in the controller's order.</param>
    internal bool Holds(float[] values)
    {
        foreach (var condition in conditions)
            if (!condition.Holds(values[condition.Parameter]))
                return false;
        return true;
    }

    internal void UseTriggers(float[] values, List<AnimatorParameter> parameters)
    {
        foreach (var condition in conditions)
            if (parameters[condition.Parameter].kind == ParameterKind.Trigger)
                values[condition.Parameter] = 0;
    }

    private static Condition Read(string text, List<AnimatorParameter> parameters)
    {
        var at = text.AsSpan().IndexOfAny("<>=");
        var name = (at < 0 ? text.TrimStart('!') : text[..at]).Trim();
        var parameter = parameters.FindIndex(p => p.name == name);
        if (parameter < 0)
            throw new ContentException($"there is no parameter \"{name}\".");
        if (at < 0)
            return new Condition(parameter, text[0] == '!' ? '0' : '1', 0);
        if (!float.TryParse(text[(at + 1)..], NumberStyles.Float, CultureInfo.InvariantCulture, out var value))
            throw new ContentException($"expected a number in \"{text}\".");
        return new Condition(parameter, text[at], value);
    }

    private readonly record struct Condition(int Parameter, char Test, float Value)
    {
        public bool Holds(float value) => Test switch
        {
            '<' => value < Value,
            '>' => value > Value,
            '=' => Math.Abs(value - Value) < 1e-4f,
            '1' => value != 0,
            _ => value == 0,
        };
    }
}

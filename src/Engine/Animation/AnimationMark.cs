namespace Sixfold.Engine;

/// <summary>Calls a method when the movement passes a moment.</summary>
public sealed class AnimationMark
{
    /// <summary>Fraction of a state, from 0 to 1; seconds in a <see cref="Clip"/>.</summary>
    public float time;

    /// <summary>A public method of the animated object or one above it, with a constant if wanted: "OnStep(1)".</summary>
    public string call = "";

    private BoundCall? bound;

    internal void Invoke(SceneObject on)
    {
        if (bound is null)
        {
            var (method, constant) = BoundCall.Read(call);
            bound = new BoundCall(method, constant, null);
        }
        try
        {
            bound.Invoke(on, []);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{on.Name}, {call}");
        }
    }
}

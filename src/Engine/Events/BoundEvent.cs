namespace Sixfold.Engine;

/// <summary>What all events have in common that content can bind: the calls written there.</summary>
public abstract class BoundEvent
{
    internal List<BoundCall>? Calls { get; set; }

    internal SceneObject? Holder { get; set; }

    /// <summary>True when content bound at least one call.</summary>
    public bool HasBoundCalls => Calls is { Count: > 0 };

    private protected void InvokeBound(params object?[] values)
    {
        foreach (var call in Calls!)
        {
            try
            {
                call.Invoke(Holder, values);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"{Holder?.Name}, {call.Method}");
            }
        }
    }

    /// <summary>Calls one listener; an error in it ends that call only.</summary>
    private protected void Guard(Action call)
    {
        try
        {
            call();
        }
        catch (Exception error)
        {
            Log.Exception(error, $"a listener of {Holder?.Name}");
        }
    }
}

/*
 * Raises events with no value or with one, three or four. Invoke first runs the calls that content
 * bound, through the base class, and then the listeners from code in the order they were added.
 * Errors are logged one by one, so a failing call or listener does not keep the following ones
 * from running. Adding and removing replace the listener array instead of changing it.
 */
namespace Sixfold.Engine;

/// <summary>An event that code subscribes to and content binds to methods: <c>onClick="OnPlay"</c>. Bound calls come first.</summary>
public sealed class GameEvent : BoundEvent
{
    private Action[] listeners = [];

    public void Add(Action listener) => listeners = [.. listeners, listener];

    /// <summary>
    /// Takes out one entry at a time: a listener added twice is still called once after this. An
    /// unknown one changes nothing.
    /// </summary>
    public void Remove(Action listener) => listeners = Listeners.Without(listeners, listener);

    /// <summary>Drops the listeners that code added; what content bound stays.</summary>
    public void RemoveAll() => listeners = [];

    public void Invoke()
    {
        // InvokeBound takes for granted that there is a list of calls, so this check has to come
        // first.
        if (HasBoundCalls)
            InvokeBound();
        // The array is read only now, so a listener added by a bound call is already heard. One
        // added or removed by another listener counts from the next Invoke.
        foreach (var listener in listeners)
            Guard(listener);
    }
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T> : BoundEvent
{
    private Action<T>[] listeners = [];

    public void Add(Action<T> listener) => listeners = [.. listeners, listener];

    public void Remove(Action<T> listener) => listeners = Listeners.Without(listeners, listener);

    public void Invoke(T value)
    {
        // The value goes along boxed. A bound method takes it if its single parameter fits;
        // otherwise one without parameters is looked for.
        if (HasBoundCalls)
            InvokeBound(value);
        foreach (var listener in listeners)
        {
            // Does the same as Guard, but without creating a closure for each listener.
            try
            {
                listener(value);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"a listener of {Holder?.Name}");
            }
        }
    }
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T1, T2, T3> : BoundEvent
{
    private Action<T1, T2, T3>[] listeners = [];

    public void Add(Action<T1, T2, T3> listener) => listeners = [.. listeners, listener];

    public void Remove(Action<T1, T2, T3> listener) => listeners = Listeners.Without(listeners, listener);

    public void Invoke(T1 first, T2 second, T3 third)
    {
        if (HasBoundCalls)
            InvokeBound(first, second, third);
        // Guard takes a plain Action, so the lambda carries the three values.
        foreach (var listener in listeners)
            Guard(() => listener(first, second, third));
    }
}

/// <inheritdoc cref="GameEvent"/>
public sealed class GameEvent<T1, T2, T3, T4> : BoundEvent
{
    private Action<T1, T2, T3, T4>[] listeners = [];

    public void Add(Action<T1, T2, T3, T4> listener) => listeners = [.. listeners, listener];

    public void Remove(Action<T1, T2, T3, T4> listener) => listeners = Listeners.Without(listeners, listener);

    public void Invoke(T1 first, T2 second, T3 third, T4 fourth)
    {
        // A bound method without a constant needs four fitting parameters or none; nothing in
        // between is tried.
        if (HasBoundCalls)
            InvokeBound(first, second, third, fourth);
        foreach (var listener in listeners)
            Guard(() => listener(first, second, third, fourth));
    }
}

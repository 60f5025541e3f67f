using System.Runtime.CompilerServices;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Events that an object tells by name to whoever listens to it, such as a character's "OnDeath". Handlers run at once, in
/// the order of registration, on inactive objects too; what one throws is logged. All entries end with the object.
/// </summary>
public static class NamedEvents
{
    private static readonly ConditionalWeakTable<object, Dictionary<string, Listeners>> Objects = [];

    /// <summary>Stands for the whole game where an event belongs to no object.</summary>
    public static object Global => World.Current;

    /// <summary>The same handler registered again is kept once.</summary>
    /// <param name="target">The object that the event belongs to.</param>
    /// <param name="told">The event.</param>
    /// <param name="handler">Called each time.</param>
    public static void Register<THandler>(object target, NamedEvent<THandler> told, THandler handler) where THandler : Delegate
    {
        var events = Objects.GetOrCreateValue(target);
        if (!events.TryGetValue(told.Name, out var listeners))
            events.Add(told.Name, listeners = new Listeners());
        if (!listeners.Has(handler))
            listeners.All = [.. listeners.All, handler];
    }

    /// <summary>A handler that isn't registered is no error.</summary>
    public static void Unregister<THandler>(object target, NamedEvent<THandler> told, THandler handler) where THandler : Delegate
    {
        if (Find(target, told.Name) is { } listeners)
            listeners.All = Array.FindAll(listeners.All, other => !other.Equals(handler));
    }

    public static void Execute(object target, NamedEvent<Action> told) =>
        Raise(target, told, 0, static (handler, _) => handler());

    public static void Execute<T1>(object target, NamedEvent<Action<T1>> told, T1 a) =>
        Raise(target, told, a, static (handler, a) => handler(a));

    public static void Execute<T1, T2>(object target, NamedEvent<Action<T1, T2>> told, T1 a, T2 b) =>
        Raise(target, told, (a, b), static (handler, all) => handler(all.Item1, all.Item2));

    public static void Execute<T1, T2, T3>(object target, NamedEvent<Action<T1, T2, T3>> told, T1 a, T2 b, T3 c) =>
        Raise(target, told, (a, b, c), static (handler, all) => handler(all.Item1, all.Item2, all.Item3));

    public static void Execute<T1, T2, T3, T4>(object target, NamedEvent<Action<T1, T2, T3, T4>> told, T1 a, T2 b, T3 c, T4 d) =>
        Raise(target, told, (a, b, c, d),
            static (handler, all) => handler(all.Item1, all.Item2, all.Item3, all.Item4));

    public static void Execute<T1, T2, T3, T4, T5>(object target, NamedEvent<Action<T1, T2, T3, T4, T5>> told, T1 a, T2 b, T3 c, T4 d, T5 e) =>
        Raise(target, told, (a, b, c, d, e),
            static (handler, all) => handler(all.Item1, all.Item2, all.Item3, all.Item4, all.Item5));

    public static void Execute<T1, T2, T3, T4, T5, T6, T7>(object target, NamedEvent<Action<T1, T2, T3, T4, T5, T6, T7>> told, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g) =>
        Raise(target, told, (a, b, c, d, e, f, g),
            static (handler, all) => handler(all.Item1, all.Item2, all.Item3, all.Item4, all.Item5, all.Item6, all.Item7));

    private static void Raise<THandler, TArguments>(object target, NamedEvent<THandler> told, TArguments arguments, Action<THandler, TArguments> call)
        where THandler : Delegate
    {
        if (Find(target, told.Name) is not { } listeners)
            return;
        foreach (var handler in listeners.All)
        {
            try
            {
                if (listeners.Has(handler))
                    call((THandler)handler, arguments);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"the event {told} of {target}");
            }
        }
    }

    private static Listeners? Find(object target, string name) =>
        Objects.TryGetValue(target, out var events) ? events.GetValueOrDefault(name) : null;

    private sealed class Listeners
    {
        /// <summary>Replaced on change, so that handlers may come and go while the event is under way.</summary>
        public Delegate[] All = [];

        public bool Has(Delegate handler) => Array.IndexOf(All, handler) >= 0;
    }
}

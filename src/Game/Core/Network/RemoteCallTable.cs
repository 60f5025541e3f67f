using System.Collections.Concurrent;
using System.Reflection;
using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>The methods of a component class that other clients may call.</summary>
internal sealed class RemoteCallTable
{
    private static readonly ConcurrentDictionary<Type, RemoteCallTable> Known = new();

    private readonly Dictionary<string, List<Entry>> methods = new(StringComparer.Ordinal);

    private RemoteCallTable(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var at = type; at is not null && at != typeof(Component); at = at.BaseType)
            foreach (var method in at.GetMethods(own))
            {
                if (!IsMarked(method) || (method.GetBaseDefinition() is { } root && root != method && IsMarked(root)))
                    continue;
                if (!methods.TryGetValue(method.Name, out var known))
                    methods.Add(method.Name, known = []);
                known.Add(new Entry(method));
            }
    }

    public static RemoteCallTable Of(Type type) => Known.GetOrAdd(type, static t => new RemoteCallTable(t));

    private static bool IsMarked(MethodInfo method) => method.IsDefined(typeof(RemoteCallAttribute), inherit: false);

    /// <summary>Whether the class has a method of this name for these arguments.</summary>
    public bool Takes(string method, object?[] arguments, out bool isUrgent)
    {
        var entry = methods.TryGetValue(method, out var candidates) ? Find(candidates, arguments) : null;
        isUrgent = entry is { IsUrgent: true };
        return entry is not null;
    }

    /// <summary>False when the class has no method of this name for these arguments.</summary>
    public bool TryCall(Component target, string method, object?[] arguments, Player sender)
    {
        if (!methods.TryGetValue(method, out var candidates))
            return false;
        if (Find(candidates, arguments) is not { } fitting)
            return false;
        fitting.Call(target, fitting.Fits(arguments) ? arguments : [arguments], sender);
        return true;
    }

    private static Entry? Find(List<Entry> candidates, object?[] arguments)
    {
        foreach (var candidate in candidates)
            if (candidate.Fits(arguments))
                return candidate;
        return candidates.Find(static candidate => candidate.TakesAll);
    }

    private sealed class Entry
    {
        private readonly MethodInfo method;
        private readonly Type[] types;
        private readonly bool wantsSender;

        public Entry(MethodInfo method)
        {
            this.method = method;
            IsUrgent = method.GetCustomAttribute<RemoteCallAttribute>()!.IsUrgent;
            var all = Array.ConvertAll(method.GetParameters(), p => p.ParameterType);
            wantsSender = all.Length > 0 && all[^1] == typeof(Player);
            types = wantsSender ? all[..^1] : all;
        }

        public bool IsUrgent { get; }

        public bool TakesAll => types is [var only] && only == typeof(object[]);

        public bool Fits(object?[] arguments)
        {
            if (arguments.Length != types.Length)
                return false;
            for (var i = 0; i < types.Length; i++)
                if (arguments[i] is { } value ? !types[i].IsInstanceOfType(value) : types[i].IsValueType && Nullable.GetUnderlyingType(types[i]) is null)
                    return false;
            return true;
        }

        public void Call(Component target, object?[] arguments, Player sender) =>
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, wantsSender ? [.. arguments, sender] : arguments, null);
    }
}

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

    /// <summary>Null when the class has no method of this name for these arguments.</summary>
    public Entry? Find(string method, object?[] arguments)
    {
        if (!methods.TryGetValue(method, out var candidates))
            return null;
        foreach (var candidate in candidates)
            if (candidate.Fits(arguments))
                return candidate;
        return candidates.Find(static candidate => candidate.TakesAll);
    }

    public sealed class Entry
    {
        private readonly MethodInfo method;
        private readonly Type[] types;
        private readonly bool wantsSender;

        public Entry(MethodInfo method)
        {
            this.method = method;
            Terms = method.GetCustomAttribute<RemoteCallAttribute>()!;
            var all = Array.ConvertAll(method.GetParameters(), p => p.ParameterType);
            wantsSender = all.Length > 0 && all[^1] == typeof(Player);
            types = wantsSender ? all[..^1] : all;
            if (Terms is { FromAnyone: true, IsUrgent: false } && !wantsSender)
                throw new InvalidOperationException($"{method.DeclaringType!.Name}.{method.Name} hears anyone, and doesn't ask who it is.");
        }

        public string Name => method.Name;

        public RemoteCallAttribute Terms { get; }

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

        public void Call(Component target, object?[] arguments, Player sender)
        {
            if (!Fits(arguments))
                arguments = [arguments];
            method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, wantsSender ? [.. arguments, sender] : arguments, null);
        }
    }
}

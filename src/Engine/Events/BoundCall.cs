using System.Collections.Concurrent;
using System.Reflection;

namespace Sixfold.Engine;

/// <summary>
/// A call that content names: a public method, looked for on the target's components and then on those above it, with a
/// constant or the event's own value.
/// </summary>
internal sealed class BoundCall(string method, string? constant, SceneObject? target)
{
    private static readonly ConcurrentDictionary<(Type, string, int), MethodInfo?> Known = new();

    public string Method => method;

    public string? Constant => constant;

    /// <summary>Where to look first; null means the object that holds the event.</summary>
    public SceneObject? Target => target;

    /// <summary>Takes apart what content writes: "OnPlay" or "OnPage(2)".</summary>
    public static (string Method, string? Constant) Read(string text)
    {
        var open = text.IndexOf('(');
        if (open < 0)
            return (text, null);
        var constant = text[(open + 1)..].TrimEnd(')');
        return (text[..open], constant.Length == 0 ? null : constant);
    }

    public void Invoke(SceneObject? holder, object?[] values)
    {
        var from = target ?? holder;
        if (from is null || from.IsDestroyed)
            return;
        for (var at = from; at is not null; at = at.Transform.Parent?.Owner)
            foreach (var component in at.ComponentList)
                if (TryInvoke(component, values))
                    return;
        Log.Error($"{from.Name}: no component here or above has a public method {method}.");
    }

    /// <summary>Whether a component of the object, or of one above it, has the method.</summary>
    public bool CanReach(SceneObject from)
    {
        for (var at = from; at is not null; at = at.Transform.Parent?.Owner)
            foreach (var component in at.ComponentList)
                if (component.GetType().GetMethods(BindingFlags.Instance | BindingFlags.Public).Any(m => m.Name == method && !m.IsGenericMethod))
                    return true;
        return false;
    }

    private bool TryInvoke(Component component, object?[] values)
    {
        var type = component.GetType();
        if (constant is not null)
        {
            if (Find(type, method, 1) is not { } withOne)
                return false;
            withOne.Invoke(component, [ValueText.Parse(constant, withOne.GetParameters()[0].ParameterType)]);
            return true;
        }
        if (values.Length > 0 && Find(type, method, values.Length) is { } withAll && Fits(withAll, values))
        {
            withAll.Invoke(component, values);
            return true;
        }
        if (Find(type, method, 0) is not { } plain)
            return false;
        plain.Invoke(component, null);
        return true;
    }

    private static bool Fits(MethodInfo method, object?[] values)
    {
        var parameters = method.GetParameters();
        for (var i = 0; i < values.Length; i++)
            if (values[i] is { } value && !parameters[i].ParameterType.IsInstanceOfType(value))
                return false;
        return true;
    }

    private static MethodInfo? Find(Type type, string name, int count) =>
        Known.GetOrAdd((type, name, count), static key => key.Item1
            .GetMethods(BindingFlags.Instance | BindingFlags.Public)
            .FirstOrDefault(m => m.Name == key.Item2 && m.GetParameters().Length == key.Item3 && !m.IsGenericMethod));
}

using System.Reflection;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Remembers the field values of a component as they were when its pooled object was made, and writes them back when it
/// returns. Lists and other objects are not copied: the field gets the same one again, with whatever it holds by then.
/// </summary>
public sealed class PoolableObjectPropertyMapper
{
    private readonly Dictionary<string, object?> fields_map = [];

    public IReadOnlyDictionary<string, object?> FieldsMap => fields_map;

    /// <summary>Once for each component. <typeparamref name="T"/> is the component's own class.</summary>
    public void CreateMap<T>(T obj) where T : Component
    {
        foreach (var field in FieldsOf<T>.All)
            fields_map.Add(field.Name, field.GetValue(obj));
    }

    public void ResetFieldsToDefault<T>(T obj) where T : Component
    {
        foreach (var field in FieldsOf<T>.All)
            if (fields_map.TryGetValue(field.Name, out var value))
                field.SetValue(obj, value);
    }

    private static class FieldsOf<T>
    {
        // Leave the engine's own fields alone: the component is still in the engine's lists.
        public static readonly FieldInfo[] All = typeof(T)
            .GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(f => !f.IsInitOnly && f.DeclaringType!.Assembly != typeof(Component).Assembly)
            .ToArray();
    }
}

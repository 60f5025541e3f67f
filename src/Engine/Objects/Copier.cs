using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Sixfold.Engine;

/// <summary>
/// Copies objects with all below them, templates and living ones alike. Authored members are taken over as they are now;
/// references inside the original point into the copy, lists and plain records are copied, all else stays shared.
/// </summary>
internal static class Copier
{
    private static readonly ConcurrentDictionary<Type, bool> Records = new();

    /// <summary>A copy that is not alive yet and hangs nowhere.</summary>
    public static SceneObject Copy(SceneObject source) => Copy(source, new Dictionary<object, object>(ReferenceEqualityComparer.Instance));

    /// <param name="source">What to copy.</param>
    /// <param name="map">Empty; afterwards each part of the original with its twin.</param>
    public static SceneObject Copy(SceneObject source, Dictionary<object, object> map)
    {
        var copy = Build(source, map);
        CopyMembers(source, map);
        return copy;
    }

    /// <summary>Takes over what the originals know by now and their twins don't.</summary>
    public static void FillGaps(Dictionary<object, object> map)
    {
        foreach (var (from, to) in map.ToArray())
        {
            if (from is not Component || from is Transform)
                continue;
            foreach (var member in AuthoredMember.Of(from.GetType()))
            {
                var known = member.Get(to);
                if (known is BoundEvent { HasBoundCalls: false } silent)
                    CopyCalls((BoundEvent)member.Get(from)!, silent, to, map);
                else if (known is null or ICollection { Count: 0 } && member.Get(from) is { } value)
                    member.Set(to, CopyValue(value, map));
            }
        }
    }

    private static SceneObject Build(SceneObject source, Dictionary<object, object> map)
    {
        var copy = new SceneObject(source.World, source.Name, isTemplate: true, source.Transform is RectTransform)
        {
            Layer = source.Layer,
            Tag = source.Tag,
            IsSlot = source.IsSlot,
        };
        copy.SetActive(source.IsActive);
        map.Add(source, copy);
        map.Add(source.Transform, copy.Transform);
        foreach (var component in source.ComponentList)
        {
            if (component is Transform)
                continue;
            var twin = (Component)Activator.CreateInstance(component.GetType(), nonPublic: true)!;
            copy.Attach(twin);
            map.Add(component, twin);
        }
        foreach (var child in source.Transform.ChildList)
            copy.Transform.Adopt(Build(child.Owner, map).Transform);
        copy.Transform.TakePlaceOf(source.Transform);
        return copy;
    }

    private static void CopyMembers(SceneObject source, Dictionary<object, object> map)
    {
        foreach (var component in source.ComponentList)
            if (component is not Transform)
                CopyMembers(component, map[component], map);
        foreach (var child in source.Transform.ChildList)
            CopyMembers(child.Owner, map);
    }

    private static void CopyMembers(object from, object to, Dictionary<object, object> map)
    {
        foreach (var member in AuthoredMember.Of(from.GetType()))
        {
            var value = member.Get(from);
            if (value is BoundEvent original)
                CopyCalls(original, member.Get(to) as BoundEvent, to, map);
            else
                member.Set(to, CopyValue(value, map));
        }
    }

    private static void CopyCalls(BoundEvent from, BoundEvent? to, object holder, Dictionary<object, object> map)
    {
        if (to is null || to == from)
            return;
        to.Holder = from.Holder is null ? (holder as Component)?.Owner : (SceneObject)map.GetValueOrDefault(from.Holder, from.Holder);
        to.Calls = from.Calls?.ConvertAll(call => call.Target is null || !map.TryGetValue(call.Target, out var target)
            ? call
            : new BoundCall(call.Method, call.Constant, (SceneObject)target));
    }

    private static object? CopyValue(object? value, Dictionary<object, object> map)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject thing:
                return map.GetValueOrDefault(thing, thing);
            case Array array:
                var copy = (Array)array.Clone();
                if (array.Rank == 1 && !array.GetType().GetElementType()!.IsPrimitive)
                    for (var i = 0; i < array.Length; i++)
                        copy.SetValue(CopyValue(array.GetValue(i), map), i);
                return copy;
            case IList list:
                var items = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var item in list)
                    items.Add(CopyValue(item, map));
                return items;
        }
        var type = value.GetType();
        if (!Records.GetOrAdd(type, IsRecord))
            return value;
        if (type.IsValueType)
        {
            // Reading it from its member has made a new one, with all that isn't authored too.
            CopyMembers(value, value, map);
            return value;
        }
        if (map.TryGetValue(value, out var known))
            return known;
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        map.Add(value, record);
        CopyMembers(value, record, map);
        return record;
    }

    /// <summary>
    /// Data of our own that content could have written. A class that holds anything else, such as a row that knows its table,
    /// has a life of its own and is shared.
    /// </summary>
    private static bool IsRecord(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || ValueText.CanParse(type) || !type.Assembly.GetName().Name!.StartsWith("Sixfold", StringComparison.Ordinal))
            return false;
        if (type.IsValueType)
            return true;
        return type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes) is not null
            && AuthoredMember.AreAll(type);
    }
}

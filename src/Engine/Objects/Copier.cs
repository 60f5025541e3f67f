using System.Collections;
using System.Reflection;

namespace Sixfold.Engine;

/// <summary>
/// Copies objects with all below them, templates and living ones alike. Authored members are taken over as they are now;
/// references inside the original point into the copy, lists and records are copied, assets stay shared.
/// </summary>
internal static class Copier
{
    /// <summary>A copy that is not alive yet and hangs nowhere.</summary>
    public static SceneObject Copy(SceneObject source)
    {
        var map = new Dictionary<EngineObject, EngineObject>();
        var copy = Build(source, map);
        foreach (var (from, to) in map)
            if (from is Component and not Sixfold.Engine.Transform)
                CopyMembers(from, to, map);
        return copy;
    }

    private static SceneObject Build(SceneObject source, Dictionary<EngineObject, EngineObject> map)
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

    private static void CopyMembers(object from, object to, Dictionary<EngineObject, EngineObject> map)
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

    private static void CopyCalls(BoundEvent from, BoundEvent? to, object holder, Dictionary<EngineObject, EngineObject> map)
    {
        if (to is null)
            return;
        to.Holder = from.Holder is null ? (holder as Component)?.Owner : (SceneObject)map.GetValueOrDefault(from.Holder, from.Holder);
        to.Calls = from.Calls?.ConvertAll(call => call.Target is null || !map.TryGetValue(call.Target, out var target)
            ? call
            : new BoundCall(call.Method, call.Constant, (SceneObject)target));
    }

    private static object? CopyValue(object? value, Dictionary<EngineObject, EngineObject> map)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject thing:
                return map.GetValueOrDefault(thing, thing);
            case Array array:
                var copy = Array.CreateInstance(array.GetType().GetElementType()!, array.Length);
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
        if (!IsRecord(type))
            return value;
        var record = Activator.CreateInstance(type, nonPublic: true)!;
        CopyMembers(value, record, map);
        return record;
    }

    /// <summary>Plain data of our own that belongs to its holder; all else is shared.</summary>
    private static bool IsRecord(Type type) =>
        !type.IsPrimitive && !type.IsEnum
        && type.Assembly.GetName().Name!.StartsWith("Sixfold", StringComparison.Ordinal)
        && !ValueText.CanParse(type)
        && (type.IsValueType || type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes) is not null);
}

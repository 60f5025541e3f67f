/*
 * Lets Lifecycle.Enable put a component only into the lists whose hooks its class overrides.
 * Reflection gives the answer, which is cached as flags; a class without its own OnFirstFrame
 * counts as started at once.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Sixfold.Engine;

/// <summary>Which per-frame hooks a component class overrides, found out once per class.</summary>
[Flags]
internal enum HookKinds : byte
{
    None = 0,
    FirstFrame = 1,
    Frame = 2,
    LateFrame = 4,
    FixedFrame = 8,
}

internal static class HookKindsOf
{
    private static readonly ConcurrentDictionary<Type, HookKinds> Known = new();

    public static HookKinds Type(Type type) => Known.GetOrAdd(type, Inspect);

    private static HookKinds Inspect(Type type)
    {
        var kinds = HookKinds.None;
        if (Overrides(type, nameof(Component.OnFirstFrame))) kinds |= HookKinds.FirstFrame;
        if (Overrides(type, nameof(Component.OnFrame))) kinds |= HookKinds.Frame;
        if (Overrides(type, nameof(Component.OnLateFrame))) kinds |= HookKinds.LateFrame;
        if (Overrides(type, nameof(Component.OnFixedFrame))) kinds |= HookKinds.FixedFrame;
        return kinds;
    }

    /// <summary>
    /// The lookup finds the most derived version, so an override inherited from a class between
    /// this one and Component counts too.
    /// </summary>
    private static bool Overrides(Type type, string hook) =>
        type.GetMethod(hook, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, System.Type.EmptyTypes)!
            .DeclaringType != typeof(Component);
}

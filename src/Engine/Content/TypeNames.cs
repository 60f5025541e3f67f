using System.Reflection;

namespace Sixfold.Engine;

/// <summary>Classes that content may name by their simple name: components, data assets and records of the loaded assemblies.</summary>
internal static class TypeNames
{
    private static readonly Lock Gate = new();
    private static readonly HashSet<Assembly> Scanned = [];
    private static readonly Dictionary<string, Type> Known = [];
    private static readonly Dictionary<string, Type> Doubles = [];
    private static readonly HashSet<string> Methods = [];
    private static volatile bool hasNewAssemblies = true;

    static TypeNames() => AppDomain.CurrentDomain.AssemblyLoad += static (_, _) => hasNewAssemblies = true;

    public static Type? Find(string name)
    {
        lock (Gate)
        {
            ScanNew();
            return Known.GetValueOrDefault(name);
        }
    }

    /// <summary>Another class that content could mean by this name; null when there is none.</summary>
    public static Type? FindDouble(string name)
    {
        lock (Gate)
            return Doubles.GetValueOrDefault(name);
    }

    /// <summary>Whether any component class has a public method of this name.</summary>
    public static bool HasMethod(string method)
    {
        lock (Gate)
        {
            ScanNew();
            return Methods.Contains(method);
        }
    }

    private static void ScanNew()
    {
        if (!hasNewAssemblies)
            return;
        hasNewAssemblies = false;
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            if (!Scanned.Contains(assembly))
                Scan(assembly);
    }

    private static void Scan(Assembly assembly)
    {
        Scanned.Add(assembly);
        if (assembly.GetName().Name?.StartsWith("Sixfold", StringComparison.Ordinal) != true)
            return;
        var isEngine = assembly == typeof(TypeNames).Assembly;
        foreach (var type in assembly.GetTypes())
        {
            if (type.IsAbstract || type.IsGenericTypeDefinition || !(typeof(Component).IsAssignableFrom(type) || typeof(DataAsset).IsAssignableFrom(type)))
                continue;
            // The game's own class wins over the engine's of the same name.
            if (isEngine)
                Known.TryAdd(type.Name, type);
            else
            {
                if (Known.GetValueOrDefault(type.Name) is { } other && other.Assembly == assembly)
                    Doubles[type.Name] = other;
                Known[type.Name] = type;
            }
            if (typeof(Component).IsAssignableFrom(type))
                foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public))
                    Methods.Add(method.Name);
        }
    }
}

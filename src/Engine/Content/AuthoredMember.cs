using System.Collections.Concurrent;
using System.Reflection;

namespace Sixfold.Engine;

/// <summary>A field or property that content may set and copies take over.</summary>
internal sealed class AuthoredMember
{
    private static readonly ConcurrentDictionary<Type, AuthoredMember[]> Known = new();

    private readonly FieldInfo? field;
    private readonly PropertyInfo? property;

    private AuthoredMember(MemberInfo member)
    {
        field = member as FieldInfo;
        property = member as PropertyInfo;
        Name = member.Name;
        Type = field?.FieldType ?? property!.PropertyType;
    }

    public string Name { get; }

    public Type Type { get; }

    public bool IsEvent => typeof(BoundEvent).IsAssignableFrom(Type);

    public object? Get(object of) => field is not null ? field.GetValue(of) : property!.GetValue(of);

    public void Set(object of, object? value)
    {
        if (field is not null)
            field.SetValue(of, value);
        else
            property!.SetValue(of, value);
    }

    /// <summary>All of a class, those of its bases first.</summary>
    public static AuthoredMember[] Of(Type type) => Known.GetOrAdd(type, static t => [.. List(t)]);

    /// <summary>Whether the class holds nothing besides.</summary>
    public static bool AreAll(Type type)
    {
        var members = Of(type);
        for (var at = type; at is not null && at != typeof(object); at = at.BaseType)
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                if (!Array.Exists(members, m => m.Name == field.Name || field.Name == $"<{m.Name}>k__BackingField"))
                    return false;
        return true;
    }

    /// <summary>By its exact name, else ignoring case and leading underscores.</summary>
    public static AuthoredMember? Find(Type type, string name)
    {
        var members = Of(type);
        foreach (var member in members)
            if (member.Name == name)
                return member;
        foreach (var member in members)
            if (Plain(member.Name).Equals(Plain(name), StringComparison.OrdinalIgnoreCase))
                return member;
        return null;
    }

    private static ReadOnlySpan<char> Plain(string name) => name.StartsWith("m_", StringComparison.Ordinal) ? name.AsSpan(2) : name.AsSpan().TrimStart('_');

    private static IEnumerable<AuthoredMember> List(Type type)
    {
        if (type.BaseType is { } parent && parent != typeof(object))
            foreach (var member in Of(parent))
                yield return member;
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (var field in type.GetFields(own))
        {
            var isMarked = field.IsDefined(typeof(AuthoredAttribute));
            var isOpen = field.IsPublic && !field.IsDefined(typeof(NotAuthoredAttribute));
            var isEvent = typeof(BoundEvent).IsAssignableFrom(field.FieldType);
            if (isMarked || (isOpen && (isEvent || !field.IsInitOnly) && IsData(field.FieldType)))
                yield return new AuthoredMember(field);
        }
        foreach (var property in type.GetProperties(own))
        {
            var isEvent = typeof(BoundEvent).IsAssignableFrom(property.PropertyType) && property.GetMethod!.IsPublic;
            if (isEvent || property.IsDefined(typeof(AuthoredAttribute)))
                yield return new AuthoredMember(property);
        }
    }

    /// <summary>Kinds of values that can be written in a file.</summary>
    private static bool IsData(Type type) =>
        !typeof(Delegate).IsAssignableFrom(type) && !type.IsInterface && !type.IsPointer
        && !(type.IsGenericType && !IsList(type) && Nullable.GetUnderlyingType(type) is null && !typeof(BoundEvent).IsAssignableFrom(type));

    public static bool IsList(Type type) => type.IsArray || (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>));

    public static Type ItemOf(Type list) => list.IsArray ? list.GetElementType()! : list.GetGenericArguments()[0];
}

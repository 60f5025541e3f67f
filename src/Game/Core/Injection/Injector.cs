using System.Reflection;

namespace Sixfold.Game.Core;

/// <summary>Finds the object for a type; null means there is none.</summary>
public delegate object? MappingResolverDelegate(Type type);

/// <summary>Fills the members marked <see cref="InjectAttribute"/>.</summary>
public sealed class Injector(MappingResolverDelegate mappingResolver)
{
    private const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private readonly Dictionary<Type, List<FieldInfo>?> _cachedFieldsForType = [];
    private readonly Dictionary<Type, List<PropertyInfo>?> _cachedPropertiesForType = [];

    public void Inject(object instance, bool shouldThrowException)
    {
        InjectProperties(instance, shouldThrowException);
        InjectFields(instance, shouldThrowException);
    }

    /// <summary>Gives each argument to the members declared with exactly its type; arguments that fit none are ignored.</summary>
    public void Inject(object instance, object[] args)
    {
        foreach (var argument in args)
        {
            foreach (var property in PropertiesOf(instance) ?? [])
                if (property.PropertyType == argument.GetType())
                    property.SetValue(instance, argument);
            foreach (var field in FieldsOf(instance) ?? [])
                if (field.FieldType == argument.GetType())
                    field.SetValue(instance, argument);
        }
    }

    public void InjectFields(object instance, bool shouldThrowException)
    {
        foreach (var field in FieldsOf(instance) ?? [])
            Fill(instance, field.FieldType, value => field.SetValue(instance, value), shouldThrowException);
    }

    public void InjectProperties(object instance, bool shouldThrowException)
    {
        foreach (var property in PropertiesOf(instance) ?? [])
            Fill(instance, property.PropertyType, value => property.SetValue(instance, value), shouldThrowException);
    }

    private void Fill(object instance, Type type, Action<object> write, bool shouldThrowException)
    {
        try
        {
            write(mappingResolver(type) ?? throw new InjectionException("Could not resolve value for type: " + type.FullName));
        }
        catch (Exception error)
        {
            if (shouldThrowException)
                throw new InjectionException($"Injection Error: Can't inject '{type}' into '{instance.GetType()}'", error);
        }
    }

    private List<FieldInfo>? FieldsOf(object instance) => ListOf(_cachedFieldsForType, instance.GetType(), static t => t.GetFields(Members));

    private List<PropertyInfo>? PropertiesOf(object instance) => ListOf(_cachedPropertiesForType, instance.GetType(), static t => t.GetProperties(Members));

    private static List<T>? ListOf<T>(Dictionary<Type, List<T>?> cache, Type type, Func<Type, T[]> members) where T : MemberInfo
    {
        if (cache.TryGetValue(type, out var known))
            return known;
        List<T>? marked = null;
        foreach (var member in members(type))
            if (member.IsDefined(typeof(InjectAttribute), inherit: true))
                (marked ??= []).Add(member);
        cache.Add(type, marked);
        return marked;
    }
}

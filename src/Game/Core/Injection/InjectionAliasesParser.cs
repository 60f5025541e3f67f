using System.Reflection;

namespace Sixfold.Game.Core;

/// <summary>Registers objects under the types by which others ask for them.</summary>
public static class InjectionAliasesParser
{
    /// <param name="useObjectsTypeAsDefault">Objects without an alias are registered under their own class; else left out.</param>
    public static void AppendInjectionMap(IEnumerable<object> objects, IDictionary<Type, object> map, bool useObjectsTypeAsDefault)
    {
        foreach (var item in objects)
        {
            var type = item.GetType();
            if (type.GetCustomAttributes<InjectionAliasAttribute>(inherit: true).FirstOrDefault()?.AliasType is not { } alias)
            {
                if (useObjectsTypeAsDefault)
                    map.Add(type, item);
                continue;
            }
            if (!alias.IsAssignableFrom(type))
                throw new InjectionException($"Alias type '{alias.FullName}' is not assignable from '{type.FullName}'");
            if (map.TryGetValue(alias, out var other))
                throw new InjectionException($"Alias type '{alias.FullName}' is duplicated in classes '{other.GetType().FullName}' and '{type.FullName}'");
            map.Add(alias, item);
        }
    }

    public static IDictionary<Type, object> GenerateInjectionMap(IEnumerable<object> objects, bool useObjectsTypeAsDefault)
    {
        var map = new Dictionary<Type, object>();
        AppendInjectionMap(objects, map, useObjectsTypeAsDefault);
        return map;
    }
}

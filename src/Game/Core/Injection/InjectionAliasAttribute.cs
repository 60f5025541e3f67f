namespace Sixfold.Game.Core;

/// <summary>The type under which others ask for an object of this class.</summary>
[AttributeUsage(AttributeTargets.Class)]
public class InjectionAliasAttribute(Type aliasType) : Attribute
{
    public readonly Type AliasType = aliasType;
}

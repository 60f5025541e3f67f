namespace Sixfold.Engine;

/// <summary>
/// Lets content set this private field or property, and copies of the object take it over. Public fields need no
/// mark. A property is written through its setter, before any hook runs.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AuthoredAttribute : Attribute;

/// <summary>Keeps a public field out of content and copies: state that belongs to one living object.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class NotAuthoredAttribute : Attribute;

namespace Sixfold.Game.Core;

/// <summary>Asks for a service, a service group or a settings object: filled when the component is created.</summary>
/// <remarks>Not on private members of a base class: an object of a derived class would not get them.</remarks>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public class InjectAttribute : Attribute;

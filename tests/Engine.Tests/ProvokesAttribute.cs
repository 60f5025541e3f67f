namespace Sixfold.Engine.Tests;

/// <summary>The test, or each of the class, may log errors that hold this text.</summary>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Class, AllowMultiple = true)]
public sealed class ProvokesAttribute(string error) : Attribute
{
    public string Error => error;
}

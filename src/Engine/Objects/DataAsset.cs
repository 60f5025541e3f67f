namespace Sixfold.Engine;

/// <summary>
/// An asset authored as XML whose root element is named after its class. Its public fields, and members marked
/// <see cref="AuthoredAttribute"/>, are the attributes and child elements.
/// </summary>
public abstract class DataAsset : Asset
{
    /// <summary>Runs after all authored values are set.</summary>
    protected internal virtual void OnLoaded() { }
}

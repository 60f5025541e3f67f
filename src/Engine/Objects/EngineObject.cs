namespace Sixfold.Engine;

/// <summary>
/// What scenes and content are made of: scene objects, components and assets. All of them can be gone while
/// somebody still holds a reference; ask <see cref="EngineObjectExtensions.Exists"/> before using a kept one.
/// </summary>
public abstract class EngineObject
{
    /// <summary>True from the moment of destruction on. Fields stay readable.</summary>
    public bool IsDestroyed { get; internal set; }
}

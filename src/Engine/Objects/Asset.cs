namespace Sixfold.Engine;

/// <summary>Something loaded from content and shared by all who use it.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>The file's name without folder and ending.</summary>
    public string Name { get; set; } = "";

    /// <summary>The content path it was loaded from, empty for what was made by code.</summary>
    public string Path { get; internal set; } = "";

    /// <summary>Gives back what lies outside managed memory. Called once, when the asset is unloaded.</summary>
    protected internal virtual void Release() { }
}

namespace Sixfold.Engine;

/// <summary>A scene on its way in. A routine can wait for it.</summary>
public sealed class SceneLoading : Wait
{
    internal SceneLoading(string name, bool isAdditive, ReadingAhead preparation) =>
        (Name, IsAdditive, Preparation) = (name, isAdditive, preparation);

    public string Name { get; }

    public bool IsAdditive { get; }

    /// <summary>0 to 1; stays at 0.9 while activation is held back.</summary>
    public float Progress { get; internal set; }

    public bool IsDone { get; internal set; }

    /// <summary>Set to false before the scene is ready to hold it back, to true to let it in.</summary>
    public bool AllowActivation
    {
        get;
        set
        {
            field = value;
            AllowanceChanged?.Invoke();
        }
    } = true;

    /// <summary>Called at once, because the caller may forget this object right after allowing the scene.</summary>
    internal Action? AllowanceChanged { get; set; }

    /// <summary>The scene once it is there; null when its file is broken.</summary>
    public Scene? Scene { get; internal set; }

    public override bool KeepWaiting => !IsDone;

    internal ReadingAhead Preparation { get; }
}

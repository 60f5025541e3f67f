using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Boot;

/// <summary>The sign that covers the whole boot. After a reload from inside it also starts the boot.</summary>
public sealed class LoadingLogo : Component
{
    public CanvasGroup? canvasGroup;
    public RectTransform? loadingBarContainer;

    private LoadingBar? loadingBar;

    /// <summary>There from <see cref="Init"/> on.</summary>
    public LoadingBar LoadingBar => loadingBar ?? throw new InvalidOperationException("The boot's bar is not made yet.");

    public bool HasBar => loadingBar.Exists();

    public void Init()
    {
        if (!HasBar)
            loadingBar = World.Content.Load<LoadingBar>("LoadingBar")!.Copy(loadingBarContainer);
    }

    protected override void OnFrame()
    {
        // Each step of the boot takes a frame. A question to the player has time.
        if (!HasBar || !LoadingBar.IsAsking)
            World.Module<DisplayModule>().Hurry();
    }

    protected override void OnCreate()
    {
        World.Keep(Owner);
        if (App.IsReloaded)
            World.Content.Load<GameLoader>("GameLoader")!.Copy().Load();
    }
}

using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Tools;

/// <summary>Looks at maps from everywhere, without a match. Escape leads back to their list.</summary>
public sealed class MapViewer : Component
{
    public SceneObject? menu;

    /// <summary>The camera that flies, while no menu is there.</summary>
    public SceneObject? flight;

    protected override void OnCreate() => Get<MenuUI>()?.Offer(SceneIds.MapNames);

    protected override void OnFirstFrame()
    {
        menu.SafeSetActive(false);
        StartRoutine(Open());
    }

    protected override void OnFrame()
    {
        if (flight is { IsActive: true } && Input.IsPressed(Key.Escape))
            menu.SafeSetActive(true);
    }

    /// <summary>Maps are made of parts that ask for services.</summary>
    private IEnumerator Open()
    {
        App.InitializeAlone();
        while (!App.IsRunning)
            yield return null;
        menu.SafeSetActive(true);
        while (true)
        {
            flight.SafeSetActive(menu is { IsActive: false });
            yield return null;
        }
    }
}

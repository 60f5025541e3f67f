using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The ground all views stand on, with one layer for each <see cref="ViewType"/>, from back to front.</summary>
public sealed class ViewsContainer : DIBehaviour
{
    public Canvas? canvas;
    public RectTransform? ScreensLayer;
    public RectTransform? WidgetsLayer;
    public RectTransform? DialogsLayer;
    public RectTransform? LoaderLayer;
    public RectTransform? LockerLayer;
    public RectTransform? NotificationLayer;

    /// <summary>From now on views appear here.</summary>
    public void GiveLayersTo(IDialogsService dialogs)
    {
        dialogs.DialogsRootSize = ((RectTransform)Transform).Size;
        dialogs.SetScreensRootTransform(ScreensLayer!).SetWidgetsRootTransform(WidgetsLayer!).SetDialogsRootTransform(DialogsLayer!)
            .SetLoaderRootTransform(LoaderLayer!).SetLockerRootTransform(LockerLayer!).SetNotificationRootTransform(NotificationLayer!);
    }
}

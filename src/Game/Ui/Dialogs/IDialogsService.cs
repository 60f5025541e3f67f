using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The one owner of everything shown as a screen, widget, dialog or toast. Most callers reach it over the notification bus.</summary>
public interface IDialogsService : IService
{
    /// <summary>Of the views' ground, in reference pixels.</summary>
    Vector2 DialogsRootSize { get; set; }

    bool IsDisplayingDialog { get; set; }

    /// <summary>Whether one more toast would be seen at once. Who can keep his words waits for that.</summary>
    bool HasRoomForToast { get; }

    /// <summary>Puts a copy into the dialogs' layer that the service then knows nothing of.</summary>
    SceneObject AddViewFromPrefab(SceneObject template);

    /// <summary>Closes with animation. An unknown id is an error.</summary>
    void CloseDialog(string id);

    /// <summary>Closes the newest open view of this name; does nothing when there is none.</summary>
    void CloseDialogByName(ViewName viewName, bool instant = false);

    /// <summary>Closes all screens and dialogs at once, but for one.</summary>
    void CloseAllBut(ViewName except);

    /// <summary>Makes, registers and opens a view.</summary>
    IDialogController CreateDialog(ViewName viewName, ViewCreationOptions options = default);

    /// <summary>The newest open view; null when there is none.</summary>
    IDialogController? GetLastDialog();

    /// <summary>The newest open view of this name; null when there is none.</summary>
    IDialogController? GetOpenedDialogByName(ViewName viewName);

    /// <summary>Whether one of these is open. Those that are closing don't count.</summary>
    bool IsAnyOpen(Predicate<IDialogController> isMeant);

    Transform? GetScreensRootTransform();

    Transform? GetWidgetsRootTransform();

    Transform? GetDialogsRootTransform();

    Transform? GetLoaderRootTransform();

    Transform? GetLockerRootTransform();

    Transform? GetNotificationRootTransform();

    /// <summary>Takes the layer's views along to its new root, as do the other five.</summary>
    IDialogsService SetScreensRootTransform(Transform root);

    IDialogsService SetWidgetsRootTransform(Transform root);

    IDialogsService SetDialogsRootTransform(Transform root);

    IDialogsService SetLoaderRootTransform(Transform root);

    IDialogsService SetLockerRootTransform(Transform root);

    IDialogsService SetNotificationRootTransform(Transform root);
}

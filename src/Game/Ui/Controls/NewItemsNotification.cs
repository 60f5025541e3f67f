using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Marks that there is something new.</summary>
public sealed class NewItemsNotification : Component
{
    public SceneObject? notifyObject;

    public bool IsShown => notifyObject is { IsActive: true };

    public void ShowNotify() => notifyObject.SafeSetActive(true);

    public void HideNotify() => notifyObject.SafeSetActive(false);
}

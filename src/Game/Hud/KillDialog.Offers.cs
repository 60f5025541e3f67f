using Sixfold.Engine;
using Sixfold.Game.Arsenal;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <content>The small shop between two lives, for the game's own money.</content>
public sealed partial class KillDialog
{
    /// <summary>Seconds that the player has at least after opening the shop.</summary>
    private const float ShopTime = 16;

    // The thanks for a purchase need no answer.
    private static readonly Predicate<IDialogController> IsDialog = static view =>
        view is BaseViewController { ViewType: ViewType.Dialog or ViewType.Notification, ViewName: not ViewName.KillScreenIAPConfirmation };

    public CustomizePanel? customize_panel;

    /// <summary>Lies between the shop and the rest.</summary>
    public SceneObject? customize_panel_bg;

    [Inject] private readonly IDialogsService dialogsService = null!;

    private bool IsShopOpen => customize_panel is { IsShopOpen: true };

    /// <summary>Something lies over the death screen that keys may be meant for.</summary>
    private bool IsCovered => FrontLayer.IsTaken || dialogsService.IsAnyOpen(IsDialog);

    public void ShowIngameShop()
    {
        UISoundType.DefaultButtonClick.Play();
        customize_panel_bg.SafeSetActive(true);
        customize_panel?.Open(null);
        RespawnLater(ShopTime);
        advertisement_service.HideBottomBanner();
    }

    private void CloseShop()
    {
        if (App.HasInstance)
            Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.ResourcesAlertDialog, false));
        customize_panel?.CloseImmidiate();
    }
}

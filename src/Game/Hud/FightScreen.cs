using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What a player sees and touches in every kind of fight. It comes up before the level is seen, and uncovers it.</summary>
public abstract class FightScreen : BaseViewController
{
    /// <summary>Seconds until the level is surely seen.</summary>
    private const float LoadingTime = 2;

    /// <summary>What only the living need.</summary>
    public SceneObject? Monitors;

    /// <summary>Holds a <see cref="VirtualControlsManager"/>.</summary>
    public SceneObject? VirtualControls;

    [Inject] protected readonly IPlayerDataService playerDataService = null!;

    private bool isHidden, hadControls;

    /// <summary>Puts controls and panels where the player wants them.</summary>
    public void ApplyVirtualControlSettings()
    {
        if (UserDBManager.WasInited && playerDataService.InputSettings is { } layout)
            VirtualControlElementBase.Apply(Owner, layout);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        CallLater(() => Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LoadingScreen, false)), LoadingTime);
        // At once, or they would jump there.
        ApplyVirtualControlSettings();
        StartRoutine(ArrangeControls());
    }

    /// <summary>Takes away what the player has no use for. What is hidden already stays so.</summary>
    protected void Hide()
    {
        if (isHidden)
            return;
        (isHidden, hadControls) = (true, VirtualControls is { IsActiveInHierarchy: true });
        Monitors?.SetActive(false);
        VirtualControls?.SetActive(false);
    }

    protected void Show()
    {
        if (!isHidden || !this.Exists())
            return;
        isHidden = false;
        Monitors?.SetActive(true);
        VirtualControls?.SetActive(hadControls);
    }

    /// <summary>Every element has set itself up by then.</summary>
    private IEnumerator ArrangeControls()
    {
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        ApplyVirtualControlSettings();
    }
}

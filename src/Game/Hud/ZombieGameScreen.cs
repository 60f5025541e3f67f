using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>All that a player sees and touches while the dead come. On the way to the next wave it gives way to a film.</summary>
public sealed class ZombieGameScreen : BaseViewController
{
    /// <summary>Seconds until the level is surely seen.</summary>
    private const float LoadingTime = 2;

    public SceneObject? Monitors;
    public SceneObject? VirtualControls;
    public CinematicWindow? CinematicWindow;

    [Inject] private readonly IPlayerDataService playerDataService = null!;

    private bool isHidden;
    private bool enableStateVirtualControls;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerDeath, (_, _) => Hide());
        Subscribe(NotificationType.OnPlayerRespawn, (_, _) => Show());
        Subscribe(NotificationType.OnCompleteZombieWave, (_, _) =>
        {
            Hide();
            CinematicWindow?.Open();
        });
        Subscribe(NotificationType.OnStartZombieWave, (_, _) => CinematicWindow?.Close(Show));
        CallLater(() => Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LoadingScreen, false)), LoadingTime);
        StartRoutine(ArrangeControls());
    }

    /// <summary>Every element has set itself up by then.</summary>
    private IEnumerator ArrangeControls()
    {
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        if (UserDBManager.WasInited && playerDataService.InputSettings is { } layout)
            VirtualControlElementBase.Apply(Owner, layout);
    }

    /// <summary>Who dies on the way between two waves hides what is hidden already.</summary>
    private void Hide()
    {
        if (isHidden)
            return;
        isHidden = true;
        enableStateVirtualControls = VirtualControls is { IsActiveInHierarchy: true };
        Monitors?.SetActive(false);
        VirtualControls?.SetActive(false);
    }

    private void Show()
    {
        if (!isHidden || !this.Exists())
            return;
        isHidden = false;
        Monitors?.SetActive(true);
        VirtualControls?.SetActive(enableStateVirtualControls);
    }
}

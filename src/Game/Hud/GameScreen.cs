using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>All that a player sees and touches while he fights. Between two lives the death screen takes the place of what tells of him.</summary>
public sealed class GameScreen : BaseViewController
{
    /// <summary>Seconds until the level is surely seen.</summary>
    private const float LoadingTime = 2;

    /// <summary>What only the living need.</summary>
    public SceneObject? Monitors;

    public KillDialog? KillDialog;

    [Inject] private readonly IPlayerDataService player_data_service = null!;

    private bool _enableStateVirtualControls;

    /// <summary>Holds a <see cref="VirtualControlsManager"/>.</summary>
    [Authored] public SceneObject? VirtualControls { get; private set; }

    /// <summary>Clock and points.</summary>
    [Authored] public SceneObject? TimerGroup { get; private set; }

    [Authored] public SceneObject? HealthGroup { get; private set; }

    [Authored] public SceneObject? AmmoGroup { get; private set; }

    /// <summary>The standings tell all that matters as long as they are held open.</summary>
    public bool IsCovered { set => canvasGroup?.Alpha = value ? 0 : 1; }

    /// <summary>Puts controls and panels where the player wants them.</summary>
    public void ApplyVirtualControlSettings()
    {
        if (UserDBManager.WasInited && player_data_service.InputSettings is { } layout)
            VirtualControlElementBase.Apply(Owner, layout);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerDeath, OnPlayerDeath);
        Subscribe(NotificationType.OnPlayerRespawn, OnPlayerRespawn);
        Subscribe(NotificationType.SetKillerStatTrak, OnKillerStatTrack);
        Subscribe(NotificationType.OnGameResult, (_, _) => Owner.Destroy());
        CallLater(() => Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LoadingScreen, false)), LoadingTime);
        StartRoutine(ArrangeControls());
    }

    /// <summary>Every element has set itself up by then.</summary>
    private IEnumerator ArrangeControls()
    {
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        ApplyVirtualControlSettings();
    }

    private void OnPlayerDeath(NotificationType type, NotificationParams? data)
    {
        if (data is not PlayerDeathParams death)
            return;
        Monitors?.SetActive(false);
        _enableStateVirtualControls = VirtualControls is { IsActiveInHierarchy: true };
        VirtualControls?.SetActive(false);
        KillDialog?.Open(death);
        Dispatch(NotificationType.ChangeCameraRenderMaterialValue, ChangeCameraRenderMaterialValueParams.Create(CameraControllerHandler.GreyScale, 0f, 1));
    }

    private void OnPlayerRespawn(NotificationType type, NotificationParams? data)
    {
        Monitors?.SetActive(true);
        VirtualControls?.SetActive(_enableStateVirtualControls);
        KillDialog?.Close();
    }

    private void OnKillerStatTrack(NotificationType type, NotificationParams? data)
    {
        if (data?.GetData is object[] and [int kills, int statTrack])
            KillDialog?.SetKillerStatTrak(kills, statTrack);
    }
}

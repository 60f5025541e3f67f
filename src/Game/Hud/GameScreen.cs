using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>
/// All that a player sees and touches during a fight. Between two lives the death screen replaces the parts that show the player's condition.
/// </summary>
public sealed class GameScreen : FightScreen
{
    public KillDialog? KillDialog;

    /// <summary>Clock and points.</summary>
    [Authored] public SceneObject? TimerGroup { get; private set; }

    [Authored] public SceneObject? HealthGroup { get; private set; }

    [Authored] public SceneObject? AmmoGroup { get; private set; }

    [Authored] public SceneObject? AnnouncerGroup { get; private set; }

    /// <summary>The standings tell all that matters as long as they are held open.</summary>
    public bool IsCovered { set => canvasGroup?.Alpha = value ? 0 : 1; }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerDeath, OnPlayerDeath);
        Subscribe(NotificationType.OnPlayerRespawn, OnPlayerRespawn);
        Subscribe(NotificationType.SetKillerStatTrak, OnKillerStatTrack);
        Subscribe(NotificationType.OnGameResult, (_, _) => Owner.Destroy());
    }

    private void OnPlayerDeath(NotificationType type, NotificationParams? data)
    {
        if (data is not PlayerDeathParams death)
            return;
        Hide();
        KillDialog?.Open(death);
        Dispatch(NotificationType.ChangeCameraRenderMaterialValue, ChangeCameraRenderMaterialValueParams.Create(CameraControllerHandler.GreyScale, 0f, 1));
    }

    private void OnPlayerRespawn(NotificationType type, NotificationParams? data)
    {
        Show();
        KillDialog?.Close();
    }

    private void OnKillerStatTrack(NotificationType type, NotificationParams? data)
    {
        if (data?.GetData is object[] and [int kills, int statTrack])
            KillDialog?.SetKillerStatTrak(kills, statTrack);
    }
}

using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

/// <inheritdoc cref="IQualityService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>GameSettings</c>.</remarks>
[InjectionAlias(typeof(IQualityService))]
public sealed class QualityService : Service, IQualityService
{
    public ResolutionType CurrentResolutionType => ResolutionType.Half;

    public float CurrentResolutionPercent { get; private set; } = 1;

    protected override IReadOnlyList<NotificationType> ObservedNotifications { get; } = [NotificationType.OnGameResolutionChanged];

    public override void Run()
    {
        base.Run();
        SetResolution(GameSettings.Instance.ResolutionPercent);
    }

    protected override void OnNotification(NotificationType notificationType, NotificationParams? notificationParams)
    {
        if (notificationParams.TryGetNumber(out var percent))
            SetResolution(percent);
    }

    // The window keeps its size: only what is drawn in it gets coarser.
    private void SetResolution(float percent)
    {
        CurrentResolutionPercent = percent;
        World.Module<DisplayModule>().ResolutionScale = percent;
    }
}

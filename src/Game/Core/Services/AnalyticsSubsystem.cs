using Sixfold.Game.Services;

namespace Sixfold.Game.Core;

public sealed class AnalyticsSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<AnalyticsService>(),
    ];
}

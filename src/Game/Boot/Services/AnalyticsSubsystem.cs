using Sixfold.Game.Core;
using Sixfold.Game.Services;

namespace Sixfold.Game.Boot;

public sealed class AnalyticsSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<AnalyticsService>(),
    ];
}

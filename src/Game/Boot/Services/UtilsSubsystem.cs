using Sixfold.Game.Core;

namespace Sixfold.Game.Boot;

public sealed class UtilsSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<DelayedCallService>(),
    ];
}

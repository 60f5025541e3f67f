namespace Sixfold.Game.Core;

public sealed class UtilsSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<DelayedCallService>(),
    ];
}

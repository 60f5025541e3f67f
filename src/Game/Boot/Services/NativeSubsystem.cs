using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;

namespace Sixfold.Game.Boot;

public sealed class NativeSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<StoreService>(),
        Owner.Add<LocalNotificationService>(),
        Owner.Add<AdvertisementServiceV3>(),
        Owner.Add<PlayerPrefsService>(),
        Owner.Add<QualityService>(),
    ];
}

using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;

namespace Sixfold.Game.Boot;

public sealed class DataSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<PlayerDataService>(),
        Owner.Add<DBDataService>(),
        Owner.Add<PlayFabService>(),
        Owner.Add<LoginKeeper>(),
    ];
}

using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>Asks the room's master how it sees the match.</summary>
public sealed partial class LocalPlayer
{
    /// <summary>The answer is written to the log. False while an earlier answer is still awaited.</summary>
    public bool AskMaster() => GameplayDebugService.TryAsk() && View?.Call(nameof(GetCurrentMasterInfoRPC), CallTarget.Master) == true;

    [RemoteCall(FromAnyone = true, MostASecond = 1 / GameplayDebugService.AnswerInterval)]
    private void GetCurrentMasterInfoRPC(Player sender)
    {
        if (Network.Client.IsMasterClient)
            View?.Call(nameof(IncomeMasterInfoRPC), sender, GameplayDebugService.GetMasterStateInfo().Serialize());
    }

    [RemoteCall(FromAnyone = true)]
    private void IncomeMasterInfoRPC(object[] data, Player sender)
    {
        if (sender.IsMaster)
            GameplayDebugService.IncomeMasterStateInfo(data);
    }
}

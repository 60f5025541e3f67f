using Sixfold.Game.Core;
using Sixfold.Game.Friends;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Social;

namespace Sixfold.Game.Boot;

public sealed class CommunicationSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<NetService>(),
        Owner.Add<ChatService>(),
        Owner.Add<FriendService>(),
        Owner.Add<PartyService>(),
        Owner.Add<VoiceService>(),
        Owner.Add<PushNotificationsService>(),
    ];
}

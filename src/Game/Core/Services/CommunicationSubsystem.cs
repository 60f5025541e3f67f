using Sixfold.Game.Match;
using Sixfold.Game.Services;
using Sixfold.Game.Social;

namespace Sixfold.Game.Core;

public sealed class CommunicationSubsystem : Subsystem
{
    protected override void OnCreate() => Services =
    [
        Owner.Add<NetService>(),
        Owner.Add<ChatService>(),
        Owner.Add<VoiceService>(),
        Owner.Add<PushNotificationsService>(),
    ];
}

using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Goes with <see cref="NotificationType.OnPlayerGameInfoUpdate"/>.</summary>
public sealed class PlayerGameInfoUpdateNotificationParams(PlayerGameInfo playerGameInfo) : NotificationParams
{
    /// <summary>The record as this client now has it.</summary>
    public readonly PlayerGameInfo playerGameInfo = playerGameInfo;
}

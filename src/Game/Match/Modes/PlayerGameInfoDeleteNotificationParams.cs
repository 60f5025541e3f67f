using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Goes with <see cref="NotificationType.OnPlayerGameInfoDelete"/>.</summary>
public sealed class PlayerGameInfoDeleteNotificationParams(int id) : NotificationParams
{
    /// <summary>Id of the participant whose record was removed.</summary>
    public readonly int id = id;
}

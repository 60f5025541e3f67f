using Sixfold.Game.Core;

namespace Sixfold.Game.Match;

/// <summary>Goes with <see cref="NotificationType.OnPlayerGameInfoDelete"/>.</summary>
public sealed class PlayerGameInfoDeleteNotificationParams(int id) : NotificationParams
{
    /// <summary>Whose record is gone.</summary>
    public readonly int id = id;
}

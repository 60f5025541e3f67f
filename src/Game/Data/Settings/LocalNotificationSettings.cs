using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Data;

public sealed class LocalNotificationSettings : DataAsset, ISettings
{
    public List<LocalNotificationInfo> localNotifications = [];
}

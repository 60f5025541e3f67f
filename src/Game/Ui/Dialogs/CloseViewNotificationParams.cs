using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

public sealed class CloseViewNotificationParams : NotificationParams
{
    public bool Instant;
    public ViewName ViewName;

    public static CloseViewNotificationParams Get(ViewName viewName, bool instant) => new() { ViewName = viewName, Instant = instant };
}

using Sixfold.Game.Ui;

namespace Sixfold.Game.Core;

public sealed class CloseViewNotificationParams : NotificationParams
{
    public bool Instant;
    public ViewName ViewName;

    public static CloseViewNotificationParams Get(ViewName viewName, bool instant) => new() { ViewName = viewName, Instant = instant };
}

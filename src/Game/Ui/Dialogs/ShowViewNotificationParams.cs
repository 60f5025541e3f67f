using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

public sealed class ShowViewNotificationParams : NotificationParams
{
    /// <summary>Handed to the new view.</summary>
    public object? Data { get; private init; }

    public ViewCreationOptions Options { get; private init; }

    public ViewName ViewName { get; private init; }

    public static ShowViewNotificationParams Get(ViewName viewName, ViewCreationOptions options = default, object? data = null) =>
        new() { ViewName = viewName, Options = options, Data = data };

    public override string ToString() => $"[ShowViewNotificationParams] {ViewName}; {Options}\n{Data}";
}

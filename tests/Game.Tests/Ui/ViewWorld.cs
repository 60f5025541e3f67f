using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Ui;

/// <summary>The running app with the views' ground as the boot lays it.</summary>
public sealed class ViewWorld : IDisposable
{
    private readonly GameWorld game;

    public ViewWorld(params (string Path, string Text)[] files)
    {
        game = new GameWorld(files).Start();
        Container = World.LayViews();
        Container.Get<CanvasGroup>()!.Alpha = 1;
    }

    public World World => game.World;

    public ViewsContainer Container { get; }

    public DialogsService Dialogs => App.Instance.Get<DialogsService>()!;

    public IReadOnlyList<string> Errors => game.Errors;

    /// <summary>Names of the objects in a layer, from back to front.</summary>
    public static string[] NamesIn(Transform? layer) => [.. layer!.Children.Select(c => c.Owner.Name)];

    public void Frames(int count, float seconds = 0.02f) => game.Frames(count, seconds);

    public void Send(NotificationType type, NotificationParams? sent = null) => App.Instance.Dispatch(type, sent);

    public void Dispose() => game.Dispose();
}

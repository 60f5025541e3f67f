using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;
using Sixfold.Online;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Core;

/// <summary>The game as the program starts it, without a window and as fast as the machine can.</summary>
public sealed class BootGame : IDisposable
{
    private readonly TestFolder content;
    private readonly TestLog log = new();

    /// <param name="folder">The player's data.</param>
    /// <param name="broken">A file that takes the place of one of the game's, and its text.</param>
    public BootGame(string folder, ServerAddress server, (string Path, string Text)? broken = null)
    {
        content = new TestFolder(broken is { } file ? [file] : []);
        World = new World(new WorldOptions { ContentFolders = [content.Root, .. ContentFolder.FindAll()], DataFolder = folder, ClockStart = LateClock.Start });
        PlayerBackend.Address = server;
        App.Initialize();
    }

    public World World { get; }

    private LoadingBar? Alert => World.Find<LoadingBar>() is { alertWindow.IsActiveInHierarchy: true } bar ? bar : null;

    /// <summary>Until the sign is gone. The name of the scene behind it.</summary>
    public string Boot()
    {
        Until(() => World.Find("LoadingLogo") is not null);
        Until(() => World.Find("LoadingLogo") is null || Alert is not null);
        Assert.True(Alert is null, Alert?.alertInfo?.Text);
        return World.ActiveScene.Name;
    }

    /// <summary>Waits for a message on the bar, which must be this one, and answers it.</summary>
    /// <param name="values">Take the places in the text.</param>
    public void Confirm(string textId, params object[] values) => Read(textId, values).alertButtonOK!.Click();

    /// <inheritdoc cref="Confirm"/>
    public void Answer(bool isYes, string textId, params object[] values)
    {
        var alert = Read(textId, values);
        (isYes ? alert.alertButtonYes! : alert.alertButtonNo!).Click();
    }

    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
        content.Dispose();
    }

    private LoadingBar Read(string textId, object[] values)
    {
        Until(() => Alert is not null);
        Assert.Equal(string.Format(CultureInfo.InvariantCulture, LocaleService.Current!.GetString(textId), values), Alert!.alertInfo!.Text);
        return Alert;
    }

    public void Until(Func<bool> isDone)
    {
        try
        {
            Wait.Until(isDone, () => World.Step(0.02f), seconds: 30);
        }
        catch (Xunit.Sdk.TrueException)
        {
            Assert.Fail(string.Join('\n', log.Lines.TakeLast(30)));
        }
    }
}

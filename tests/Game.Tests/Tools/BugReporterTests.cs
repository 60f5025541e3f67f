using System.Text.Json;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Tests.Core;
using Sixfold.Game.Tools;

namespace Sixfold.Game.Tests.Tools;

public sealed class BugReporterTests : IDisposable
{
    private static readonly byte[] Picture = Convert.FromBase64String("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");

    private readonly GameWorld game = new GameWorld().Start();

    private static string Reports => Path.Combine(DataFolders.Persistent, "reports");

    private BugReporter Form => game.World.Find<BugReporter>()!;

    [Fact]
    [Provokes("broken")]
    public void A_report_tells_what_was_logged_and_shown_and_nothing_private()
    {
        var secrets = new[] { Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), App.DeviceId, App.Device!.Key.ToSecretText() };
        for (var i = 0; i < 2100; i++)
            Log.Info($"line {i} about \"{secrets[i % secrets.Length]}\" and more");
        Log.Exception(new InvalidOperationException("broken"), "a test");
        game.World.Find<DebugConsole>()!.Picture = Picture;

        BugReporter.Show();
        BugReporter.Show();
        game.Frames(3);
        Assert.Single(game.World.FindAll<BugReporter>());
        Assert.Same(Form.DescriptionField!.Owner, game.World.Module<PointerModule>().Focused);
        Form.DescriptionField.Text = "It \"fell\"\nover.";
        Form.Submit();
        Until(() => Form.DeleteButton!.Owner.IsActive);

        var file = Directory.GetFiles(Reports).Single();
        var text = File.ReadAllText(file);
        Assert.DoesNotContain(secrets, secret => text.Contains(secret, StringComparison.Ordinal));
        using var report = JsonDocument.Parse(text);
        Assert.Equal("It \"fell\"\nover.", report.RootElement.GetProperty("userDescription").GetString());
        Assert.Equal(Picture, report.RootElement.GetProperty("screenshot").GetBytesFromBase64());
        using var console = JsonDocument.Parse(report.RootElement.GetProperty("console").GetString()!);
        Assert.Equal(2000, console.RootElement.GetArrayLength());
        Assert.Equal("Exception", console.RootElement[1999][0].GetString());
        Assert.Contains("broken", console.RootElement[1999][2].GetString());
        using var system = JsonDocument.Parse(report.RootElement.GetProperty("systemInformation").GetString()!);
        Assert.False(system.RootElement.GetProperty("Build").GetProperty("Debug").GetBoolean());

        Form.CopyToClipboard();
        Assert.Equal(file, StringUtil.GetStringFromClipboard());
        Assert.EndsWith("\nCopied", Form.ResultMessageText!.Text);

        Form.Delete();
        Assert.Empty(Directory.GetFiles(Reports));
        Assert.False(BugReporter.IsOpened);
    }

    [Fact]
    public void Who_cannot_save_a_report_is_told_and_may_try_again()
    {
        File.WriteAllText(Reports, "in the way");
        BugReporter.Show();
        game.Frames(3);
        Form.Submit();
        Until(() => Form.ResultMessageText!.Text == "Error sending bug report");
        File.Delete(Reports);
        Assert.True(Form.SubmitButton!.Interactable);
        Form.Submit();
        Until(() => Form.DeleteButton!.Owner.IsActive);
        Assert.Single(Directory.GetFiles(Reports));
    }

    [Fact]
    public void What_was_written_waits_until_it_is_saved()
    {
        Open();
        game.World.Module<InputModule>().Played.Type("It fel");
        game.Frames(2);
        Form.Close();
        Open();
        game.World.Module<InputModule>().Played.Type("l");
        game.Frames(2);
        Assert.Equal("It fell", Form.DescriptionField!.Text);
        Form.Submit();
        Until(() => Form.DeleteButton!.Owner.IsActive);
        Form.Close();
        Open();
        Assert.Equal("", Form.DescriptionField!.Text);

        void Open()
        {
            game.Frames(20);
            BugReporter.Show();
            game.Frames(3);
        }
    }

    [Theory]
    [InlineData(10, 25, 7, 3)]
    [InlineData(10, 100, 0, 10)]
    [InlineData(10, 0, 9, 1)]
    [InlineData(10, 400, 0, 10)]
    [InlineData(0, 50, 0, 0)]
    public void The_newest_share_of_the_log_goes_along(int lines, int percent, int first, int count)
    {
        var dump = BugReporter.CreateConsoleDump([.. Enumerable.Range(0, lines).Select(static i => new LogEntry(default, LogLevel.Warning, $"{i}", "stack"))], percent, includeStackTrace: false);
        Assert.Equal(count, dump.Count);
        if (count > 0)
            Assert.Equal($"[\"Warning\",\"{first}\",\"\",null]", dump[0]!.ToJsonString());
    }

    public void Dispose() => game.Dispose();

    private void Until(Func<bool> isDone) => Server.Tests.Wait.Until(isDone, () => game.World.Step(0.02f));
}

using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tools;

/// <summary>
/// Keeps the log's newest lines and opens the developer's tools. Where <see cref="DebugTools"/> have removed themselves, players can still
/// report a fault.
/// </summary>
public sealed class DebugConsole : Component
{
    /// <summary>Limits for the lines, for the length of each, and for all together, since texts may come from other players.</summary>
    private const int MostEntries = 2000, LongestText = 2000, MostLetters = 700_000;

    private readonly Queue<LogEntry> entries = new(MostEntries + 1);
    private IDisposable? listener;
    private int letters;
    private bool isOpening;

    /// <summary>The oldest first.</summary>
    public IReadOnlyList<LogEntry> Entries
    {
        get
        {
            lock (entries)
                return [.. entries];
        }
    }

    /// <summary>How many there have been.</summary>
    public int Total { get; private set; }

    /// <summary>The screen as it was when the player asked for the tools, as a PNG. Null where nothing is drawn.</summary>
    public byte[]? Picture { get; internal set; }

    /// <summary>Hands the picture over: it is too large to be kept for nothing.</summary>
    public byte[]? TakePicture()
    {
        var taken = Picture;
        Picture = null;
        return taken;
    }

    protected override void OnCreate()
    {
        var world = World;
        listener = Log.Listen(entry =>
        {
            // Of several games in one process, each keeps its own lines.
            if (!World.HasCurrent || World.Current == world)
                Keep(entry);
        });
    }

    protected override void OnFrame()
    {
        if (Input.IsPressed(Key.F8) && App.IsRunning && !isOpening && !BugReporter.IsOpened)
            StartRoutine(Open());
    }

    protected override void OnDestroy() => listener?.Dispose();

    private IEnumerator Open()
    {
        if (World.Find<DebugPanel>() is { } panel)
        {
            panel.OnEscape();
            yield break;
        }
        isOpening = true;
        yield return Wait.FrameEnd;
        isOpening = false;
        Picture = World.Options.IsHeadless ? null : World.Module<RenderModule>().TakePicture();
        if (World.Find<DebugTools>() is null)
            BugReporter.Show();
        else
            FrontLayer.Show<DebugPanel>("Ui/Front/DebugPanel");
    }

    private void Keep(LogEntry entry)
    {
        entry = entry with { Text = Cut(entry.Text), Stack = entry.Stack is null ? null : Cut(entry.Stack) };
        lock (entries)
        {
            entries.Enqueue(entry);
            Total++;
            letters += LettersOf(entry);
            while (entries.Count > MostEntries || letters > MostLetters)
                letters -= LettersOf(entries.Dequeue());
        }
    }

    private static string Cut(string text) => text.Length > LongestText ? text[..LongestText] : text;

    private static int LettersOf(LogEntry entry) => entry.Text.Length + (entry.Stack?.Length ?? 0);
}

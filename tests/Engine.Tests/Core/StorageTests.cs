namespace Sixfold.Engine.Tests;

public sealed class StorageTests : IDisposable
{
    private readonly TestFolder folder = new();

    private string File => Path.Combine(folder.Root, "preferences.json");

    public void Dispose() => folder.Dispose();

    [Fact]
    public void Every_value_that_can_be_set_comes_back()
    {
        var first = new Preferences(File);
        first.SetFloat("Endless", float.PositiveInfinity);
        first.SetFloat("None", float.NaN);
        first.SetFloat("Small", 1e-30f);
        first.SetString("Name", "Ж\"\n\ud800");
        first.SetString("Nothing", null);
        first.SetInt("Least", int.MinValue);
        first.Save();

        var second = new Preferences(File);

        Assert.False(second.WasDamaged);
        Assert.Equal(float.PositiveInfinity, second.GetFloat("Endless"));
        Assert.True(float.IsNaN(second.GetFloat("None")));
        Assert.Equal((1e-30f, int.MinValue), (second.GetFloat("Small"), second.GetInt("Least")));
        Assert.StartsWith("Ж\"\n", second.GetString("Name"));
        Assert.Equal("", second.GetString("Nothing", "fallback"));
    }

    [Fact]
    [Provokes("last good copy")]
    public void Preferences_survive_a_torn_file()
    {
        var first = new Preferences(File);
        first.SetInt("Quality Level", 3);
        first.SetFloat("Look", 0.5f);
        first.Save();
        first.SetString("Language", "DE");
        first.Save();
        System.IO.File.WriteAllText(File, "{\"Lang");

        var second = new Preferences(File);

        Assert.True(second.WasDamaged);
        Assert.Equal((3, 0.5f, "EN"), (second.GetInt("Quality Level"), second.GetFloat("Look"), second.GetString("Language", "EN")));
        Assert.Equal("none", second.GetString("Quality Level", "none"));
    }

    [Fact]
    [Provokes("There is no log")]
    public void A_log_that_cannot_be_written_stops_nobody()
    {
        Directory.CreateDirectory(File);
        using var log = LogWriter.ToFile(File);
        Log.Info("Nobody reads this.");
    }

    [Fact]
    public void One_strange_entry_costs_only_itself()
    {
        System.IO.File.WriteAllText(File, """{"A":{"int":1},"B":{"int":1.5},"C":{"list":[]},"D":7,"E":null,"F":{"text":"x"},"A2":{"int":99999999999}}""");
        var read = new Preferences(File);
        Assert.False(read.WasDamaged);
        Assert.Equal((1, "x"), (read.GetInt("A"), read.GetString("F")));
        Assert.False(read.HasKey("B") || read.HasKey("C") || read.HasKey("D") || read.HasKey("E") || read.HasKey("A2"));
    }

    [Fact]
    public void Many_writers_at_once_leave_one_whole_file()
    {
        var texts = Enumerable.Range(0, 8).Select(i => new string((char)('a' + i), 200_000)).ToArray();
        var failures = 0;
        Parallel.ForEach(texts, text =>
        {
            for (var i = 0; i < 20; i++)
            {
                try
                {
                    SafeFile.Write(File, System.Text.Encoding.UTF8.GetBytes(text));
                    if (!texts.Contains(System.IO.File.ReadAllText(File)))
                        Interlocked.Increment(ref failures);
                }
                catch (IOException)
                {
                    Interlocked.Increment(ref failures);
                }
            }
        });
        Assert.Equal(0, failures);
        Assert.Equal(["preferences.json", "preferences.json.last"], Directory.GetFiles(folder.Root).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void A_file_that_another_program_holds_for_a_moment_is_written_and_a_real_refusal_told_soon()
    {
        // Nothing can take the place of a folder, as of a file that a virus scanner reads on Windows.
        Directory.CreateDirectory(Path.Combine(File, "held"));
        var begun = System.Diagnostics.Stopwatch.StartNew();
        Assert.ThrowsAny<SystemException>(() => SafeFile.Write(File, "text"u8));
        Assert.InRange(begun.Elapsed.TotalSeconds, 0.2, 3);
        Assert.Empty(Directory.GetFiles(folder.Root));

        // A thread of its own, since a task could wait for other tests until the writer has given up.
        var holder = new Thread(() =>
        {
            while (Directory.GetFiles(folder.Root).Length == 0)
                Thread.Yield();
            Directory.Delete(File, recursive: true);
        });
        holder.Start();
        SafeFile.Write(File, "text"u8);
        holder.Join();
        Assert.Equal("text", System.IO.File.ReadAllText(File));
    }

    [Fact]
    public void A_file_that_another_program_holds_for_a_moment_is_read()
    {
        System.IO.File.WriteAllText(File, """{"A":{"int":1}}""");
        using var held = new FileStream(File, FileMode.Open, FileAccess.Read, FileShare.None);
        var holder = new Thread(() =>
        {
            Thread.Sleep(5);
            held.Dispose();
        });
        holder.Start();
        Assert.Equal(1, new Preferences(File).GetInt("A"));
        holder.Join();
    }

    [Fact]
    [Provokes("preferences can't be written")]
    public void A_disk_that_takes_nothing_leaves_the_old_file_and_the_game()
    {
        var preferences = new Preferences("/dev/full/preferences.json");
        preferences.SetInt("A", 1);
        preferences.Save();
        Assert.Equal(1, preferences.GetInt("A"));
    }

    [Fact]
    public void A_listener_of_the_log_may_log()
    {
        var heard = new List<string>();
        using var first = Log.Listen(entry =>
        {
            if (entry.Text.StartsWith("ping", StringComparison.Ordinal))
                Log.Info("pong to " + entry.Text);
        });
        using var second = Log.Listen(entry =>
        {
            if (entry.Text.Contains("ping by storage"))
            {
                lock (heard)
                    heard.Add(entry.Text);
                Log.Info("ping by storage again");
            }
        });
        Log.Info("ping by storage");
        Assert.Equal(["pong to ping by storage", "ping by storage"], heard);
    }

    [Theory]
    [InlineData("<color=#FF0000>red</color> <color=Blue>blue</color> <b>bold</b>", "red blue bold")]
    [InlineData("a <3 b", "a <3 b")]
    [InlineData("name\e]0;evil\a\r\n12:00:00.000 ERROR forged", "name]0;evil\n    12:00:00.000 ERROR forged")]
    public void A_line_in_a_file_is_plain_and_can_not_be_forged(string text, string expected) =>
        Assert.EndsWith(" info  " + expected, LogWriter.Format(new LogEntry(DateTime.UtcNow, LogLevel.Info, text, null), hasColours: false));
}

using System.Net;
using System.Net.Sockets;
using Microsoft.Data.Sqlite;
using Sixfold.Online;
using Sixfold.Server.Backend;

namespace Sixfold.Server.Tests;

/// <summary>What can go wrong for a player who hosts a server: options, folder, disk.</summary>
public sealed class HostTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("sixfold-host-").FullName;

    private string Store => Path.Combine(folder, "backend.db");

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData("--opne", "--opne")]
    [InlineData("--open --port", "--port")]
    [InlineData("--port 0", "--port")]
    [InlineData("--data --open", "--data")]
    [InlineData("--region eu --port 65536", "65536")]
    [InlineData("--backend-port 5", "--backend-port")]
    public void An_option_that_is_not_understood_is_named(string line, string named) =>
        Assert.Contains(named, Assert.Throws<ArgumentException>(() => StartOptions.Read(line.Split(' '))).Message);

    /// <summary>A mark behind an address: a router is behind it.</summary>
    [Theory]
    [InlineData("127.0.0.1 ::1 172.17.0.1 192.168.1.5+ fe80::1+ fd00::2+", "192.168.1.5")]
    [InlineData("127.0.0.1 192.168.1.5+ 10.0.0.7+ 172.17.0.1", "192.168.1.5 10.0.0.7")]
    [InlineData("127.0.0.1 169.254.3.4 192.168.1.5 fe80::1", "192.168.1.5")]
    [InlineData("::1 fe80::1+ fd00::2+", "[fd00::2]")]
    [InlineData("127.0.0.1 ::1", "")]
    public void Friends_hear_the_addresses_that_they_can_reach_and_no_others(string all, string told) =>
        Assert.Equal(told, string.Join(' ', OwnAddresses.Choose([.. all.Split(' ').Select(static own => (IPAddress.Parse(own.TrimEnd('+')), own.EndsWith('+')))])));

    [Theory]
    [InlineData("host", "host:27450")]
    [InlineData("host:8101", "host:8101")]
    [InlineData("192.168.1.5:8101", "192.168.1.5:8101")]
    [InlineData("[fd00::2]", "[fd00::2]:27450")]
    [InlineData("[fd00::2]:8101", "[fd00::2]:8101")]
    [InlineData("fd00::2:8101", null)]
    [InlineData("host:0", null)]
    [InlineData("", null)]
    public void An_address_is_read_as_its_host_would_write_it(string written, string? read) => Assert.Equal(read, ServerAddress.Parse(written)?.Place);

    [Fact]
    public async Task Who_holds_the_port_is_named()
    {
        using var other = new TcpListener(IPAddress.Loopback, 0);
        other.Start();
        var port = ((IPEndPoint)other.LocalEndpoint).Port;
        Assert.Contains("another program", await Fail());
        using var mark = new ServerMark(port);
        mark.Set();
        Assert.Contains("Quit the game", await Fail());
        Assert.False(new ServerMark(port).IsOfOtherVersion);

        async Task<string> Fail() => (await Assert.ThrowsAsync<IOException>(() => GameServer.Start(new GameServerOptions { DataFolder = folder, Port = port }))).Message;
    }

    /// <summary>Players would reach now one of them, now the other.</summary>
    [Fact]
    public async Task An_open_server_shares_its_port_with_no_other_program()
    {
        using var other = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        other.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.ReuseAddress, true);
        other.Bind(new IPEndPoint(IPAddress.Any, 0));
        var options = new GameServerOptions { DataFolder = folder, Port = ((IPEndPoint)other.LocalEndPoint!).Port, BackendPort = 0, IsOpenToOthers = true };
        Assert.Contains("another program", (await Assert.ThrowsAsync<IOException>(() => GameServer.Start(options))).Message);
    }

    [Fact]
    public async Task An_upgrade_of_the_store_that_is_cut_off_begins_anew_at_the_next_start()
    {
        await StartAndStop();
        Change("""
            ALTER TABLE pushes RENAME COLUMN message TO body;
            ALTER TABLE pushes ADD COLUMN title TEXT;
            INSERT INTO players (id, name, nameKey) VALUES ('A', 'Ann', 'old');
            INSERT INTO pushes (player, sender, title, body, data, sent) VALUES ('A', 'B', 'hello', 'Ann', '', 1);
            CREATE TRIGGER cut BEFORE UPDATE ON players BEGIN SELECT RAISE(ABORT, 'cut off'); END;
            PRAGMA user_version = 1;
            """);
        await Assert.ThrowsAsync<SqliteException>(StartAndStop);
        Change("DROP TRIGGER cut");
        await StartAndStop();
        Assert.Equal("""{"title":"hello","body":"Ann"}""", Change("SELECT message FROM pushes"));
        Assert.NotEqual("old", Change("SELECT nameKey FROM players"));
    }

    [Fact]
    public async Task Players_keep_their_names_when_more_of_them_count_as_the_same()
    {
        await StartAndStop();
        Change("""
            INSERT INTO players (id, name, nameKey) VALUES ('A', 'Ann', 'ANN'), ('B', 'Аnn', 'АNN'), ('C', 'Саша', 'САША'), ('D', 'İrem', 'İREM');
            PRAGMA user_version = 5;
            """);
        await StartAndStop();
        Assert.Equal($"Ann ANN, Аnn АNN, Саша {PlayerNames.KeyOf("Саша")}, İrem IREM", Change("SELECT group_concat(name || ' ' || nameKey, ', ') FROM (SELECT * FROM players ORDER BY id)"));
    }

    [Fact]
    public async Task A_damaged_store_can_be_moved_away_while_the_program_runs_on()
    {
        await File.WriteAllTextAsync(Store, new string('x', 10_000));
        await Assert.ThrowsAsync<SqliteException>(StartAndStop);
        // Windows moves no file that is open. Linux does, and tells which ones are.
        if (OperatingSystem.IsLinux())
            Assert.DoesNotContain(Store, new DirectoryInfo("/proc/self/fd").GetFiles().Select(file => file.LinkTarget));
        File.Move(Store, Store + ".damaged");
        await StartAndStop();
    }

    [Fact]
    public async Task A_file_that_another_program_holds_for_a_moment_does_not_stop_the_start()
    {
        // Nothing can take the place of a folder, as of a file that a virus scanner reads on Windows.
        var path = Path.Combine(folder, "server.key");
        Directory.CreateDirectory(Path.Combine(path, "held"));
        // A thread of its own, since a task could wait for other tests until the server has given up.
        var holder = new Thread(() =>
        {
            Thread.Sleep(50);
            Directory.Delete(path, recursive: true);
        });
        holder.Start();
        await StartAndStop();
        holder.Join();
        Assert.True(File.Exists(path));
    }

    [Fact]
    public async Task Other_users_of_the_machine_cannot_read_the_store_wherever_it_lies()
    {
        if (OperatingSystem.IsWindows())
            return;

        const UnixFileMode Others = UnixFileMode.GroupRead | UnixFileMode.GroupWrite | UnixFileMode.OtherRead | UnixFileMode.OtherWrite;
        File.SetUnixFileMode(folder, (UnixFileMode)0b111_101_101);
        for (var start = 0; start < 2; start++)
        {
            await using (await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0 }))
            {
                foreach (var file in Directory.GetFiles(folder, "backend.db*"))
                    Assert.Equal(UnixFileMode.None, File.GetUnixFileMode(file) & Others);
            }

            // As servers have left it that didn't take care.
            File.SetUnixFileMode(Store, (UnixFileMode)0b110_100_100);
        }
    }

    [Fact]
    public void Players_who_are_turned_away_by_a_full_disk_are_told_to_the_host_once()
    {
        var lines = new List<string>();
        using var backend = new LoneBackend(folder, lines.Add);
        backend.LogIn("10.0.0.1", "early");
        backend.Limit(1 << 20);
        for (var i = 0; i < 3; i++)
            Assert.Equal(1131, backend.TryLogIn("10.0.0.1", $"late {i}").Code);
        Assert.Contains("1 MB left", Assert.Single(lines));
        Assert.Equal(0, backend.TryLogIn("10.0.0.1", "early").Code);
    }

    private async Task StartAndStop() => await (await GameServer.Start(new GameServerOptions { DataFolder = folder, Port = 0 })).DisposeAsync();

    private string? Change(string sql)
    {
        using var store = new SqliteConnection($"Data Source={Store};Pooling=False");
        store.Open();
        using var command = store.CreateCommand();
        command.CommandText = sql;
        return command.ExecuteScalar() as string;
    }
}

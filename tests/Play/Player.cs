using System.Net;
using System.Net.Sockets;
using Microsoft.Data.Sqlite;

namespace Sixfold.Play;

/// <summary>A player's folders, and what lies in them between two starts.</summary>
public sealed class Player : IDisposable
{
    private readonly string root = Directory.CreateTempSubdirectory("sixfold-play").FullName;

    public string Device => Path.Combine(root, "device");

    public string Server => Path.Combine(Device, "server");

    /// <summary>A port for this player alone, so that no other server on this machine answers.</summary>
    public int Port { get; } = FreePort();

    public PlayedGame Start(params string[] options) => new(Device, ["--port", $"{Port}", .. options]);

    /// <summary>Makes a player who has finished the lessons and the lobby's first walk.</summary>
    public void SkipLessons()
    {
        using var game = Start("--match", "Farm", "--offline");
        game.Wait("AmmoContent", 120);
        game.Quit();
    }

    /// <summary>A value of the player's profile on this device, as it is stored.</summary>
    public string Stored(string field)
    {
        var source = new SqliteConnectionStringBuilder { DataSource = Path.Combine(Device, "user.db"), Pooling = false, Mode = SqliteOpenMode.ReadOnly };
        using var database = new SqliteConnection(source.ToString());
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "SELECT value FROM User WHERE field = $field";
        command.Parameters.AddWithValue("$field", field);
        return command.ExecuteScalar() as string ?? "";
    }

    /// <summary>Deletes all there is in a folder but what is named.</summary>
    public static void Empty(string folder, params string[] butFor)
    {
        foreach (var path in Directory.GetFileSystemEntries(folder).Where(path => !butFor.Contains(Path.GetFileName(path))))
        {
            if (Directory.Exists(path))
                Directory.Delete(path, recursive: true);
            else
                File.Delete(path);
        }
    }

    public void Dispose() => Directory.Delete(root, recursive: true);

    /// <summary>Below the ports that the system hands out, since another program may take one of those before the game does.</summary>
    private static int FreePort()
    {
        while (true)
        {
            var port = Random.Shared.Next(20_000, 30_000);
            try
            {
                using var udp = new UdpClient(port);
                using var tcp = new TcpListener(IPAddress.Loopback, port);
                tcp.Start();
                return port;
            }
            catch (SocketException)
            {
                // Taken.
            }
        }
    }
}

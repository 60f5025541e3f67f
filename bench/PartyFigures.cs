using System.Diagnostics;
using Microsoft.Data.Sqlite;
using Sixfold.Engine.Tests;
using Sixfold.Play;

namespace Sixfold.Bench;

/// <summary>
/// Three friends in three programs. Measures the time from the owner's start until all fight, and the time from the end of the owner's program, which
/// has the server, until the party has a new owner.
/// </summary>
public sealed class PartyFigures : IFigure
{
    private const double MostSecondsToMatch = 30;
    private const double MostSecondsToLeader = 20;

    private static readonly string[] Window = ["--size", "960x540"];

    public string Name => "party";

    public IEnumerable<Measure> Run()
    {
        using var folders = new TestFolder();
        var data = Enumerable.Range(0, 3).Select(i => Path.Combine(folders.Root, $"{i}")).ToArray();

        // The first fight is behind them.
        foreach (var folder in data)
            PlayedProgram.Run(folder, ["wait AmmoContent 120"], [.. Window, "--match", "Farm", "--offline"]);

        var programs = new List<PlayedProgram>();
        try
        {
            foreach (var folder in data)
            {
                programs.Add(new PlayedProgram(folder, Window));
                Party.EnterLobby(programs[^1].Do);
            }

            var leader = programs[0];
            leader.Do("click Party");
            leader.Do("wait TeamLobbyScreen");
            for (var i = 1; i < programs.Count; i++)
                Party.Invite(leader.Do, programs[i].Do, NameOf(data[i]));

            leader.Do("wait StartMatch");
            leader.Do("click StartMatch");
            var watch = Stopwatch.StartNew();
            Task.WaitAll([.. programs.Select(program => Task.Run(() => program.Do("wait AmmoContent 120")))]);
            yield return new Measure("party: from the start until all fight", watch.Elapsed.TotalSeconds, MostSecondsToMatch, "s");

            programs.Remove(leader);
            leader.Dispose();
            watch.Restart();
            Task.WaitAny([.. programs.Select(program => Task.Run(() => program.Do("wait StartMatch 120")))]);
            yield return new Measure("party: from a leader's crash to the next", watch.Elapsed.TotalSeconds, MostSecondsToLeader, "s");
        }
        finally
        {
            programs.ForEach(program => program.Dispose());
        }
    }

    private static string NameOf(string folder)
    {
        using var database = new SqliteConnection($"Data Source={Path.Combine(folder, "user.db")};Mode=ReadOnly;Pooling=False");
        database.Open();
        using var command = database.CreateCommand();
        command.CommandText = "SELECT value FROM User WHERE field = 'playerName'";
        return (string)command.ExecuteScalar()!;
    }
}

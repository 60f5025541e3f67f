using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Online.Rooms;
using Sixfold.Online.Wire;

namespace Sixfold.Game.Tests.Tools;

[Collection(nameof(Alone))]
public sealed class MasterStateTests(PatientServer server) : IClassFixture<PatientServer>
{
    [Fact]
    [Provokes("trouble")]
    [Provokes("Master client")]
    [Provokes("ength [")]
    [Provokes("count ")]
    [Provokes("--")]
    [Provokes("Players:")]
    [Provokes("Bots:")]
    public void The_master_tells_who_asks_how_he_sees_the_match_and_nobody_else()
    {
        using var game = new MatchGame(server, 2);
        game.Begin("question");
        game.Players.First.Do(static _ =>
        {
            GameplayDebugService.StartHookAllException();
            for (var i = 0; i < 60; i++)
                Log.Error($"trouble {i} in {Environment.GetFolderPath(Environment.SpecialFolder.UserProfile)}/secret/user.db {new string('ä', 2000)}");
            Log.Warning("no trouble");
        });
        var before = game.Players.Second.Do(static player => player.Lines.Count);

        // An answer that this client hasn't asked for.
        game.Players.First.Do(static _ => MatchGame.Mode.GetOwnerPlayer()!.GetPhotonView()!.Call("IncomeMasterInfoRPC", CallTarget.Others, GameplayDebugService.GetMasterStateInfo().Serialize()));
        game.Players.Step();
        Assert.True(game.Players.Second.Do(static _ => Own().AskMaster()));
        Assert.False(game.Players.Second.Do(static _ => Own().AskMaster()));
        game.Players.Until(player => Network.Client.IsMasterClient || player.Lines.Contains("Master client exceptions:"));

        var lines = game.Players.Second.Do(player => player.Lines.Skip(before).ToList());
        Assert.Single(lines, static line => line == "=====Master client info====");
        Assert.Contains("Player length [2]", lines);
        Assert.Contains("Bot length [4]", lines);
        Assert.Equal(6, lines.Count(static line => line.StartsWith("---Info id", StringComparison.Ordinal)));
        Assert.Equal(6, lines.Count(static line => line.StartsWith("---Local info id", StringComparison.Ordinal)));
        var errors = lines.FindAll(static line => line.StartsWith("--Exception", StringComparison.Ordinal));
        Assert.InRange(errors.Count, 5, 20);
        Assert.Contains("trouble 59 in user.db", errors[^1]);
        // What the answer wrote into the log is no error of this client.
        Assert.Empty(game.Players.Second.Do(static _ => GameplayDebugService.all_exceptions));

        static LocalPlayer Own() => MatchGame.Mode.GetOwnerPlayer()!.GetPhotonView()!.Get<LocalPlayer>()!;
    }

    [Fact]
    public void An_answer_keeps_its_bound_however_much_there_is_to_tell()
    {
        var longest = 0;
        for (var length = 1200; length <= 1800; length++)
        {
            var state = new GameplayDebugService.MasterStateInfo { exceptions = [.. Enumerable.Repeat(new string('.', length), 20)] };
            longest = Math.Max(longest, new WireWriter().Begin(0).Values(state.Serialize()).Length);
        }
        Assert.InRange(longest, GameplayDebugService.MasterStateInfo.MostBytes / 2, GameplayDebugService.MasterStateInfo.MostBytes);
    }

    [Theory]
    [InlineData("/home/bob/.local/share/Sixfold/log.txt is full", "~/.local/share/Sixfold/log.txt is full", "log.txt is full")]
    [InlineData("""C:\Users\Bob\AppData\x.db""", """~\AppData\x.db""", "x.db")]
    [InlineData("at Sixfold.Game.Boot.GameLoader.LoadCo() in /srv/build/src/Game/Boot/GameLoader.cs:line 97", null, "at Sixfold.Game.Boot.GameLoader.LoadCo() in GameLoader.cs:line 97")]
    [InlineData("key MHcCAQEEIB3x/9fQ0Zk2l8vHj5bYt7uWcR4sNq1oPpXa6gEdTyMuoAoGCCqGSM49 end", "key (key) end", "key (key) end")]
    [InlineData("device 0f8fad5bd9cb469fa16570867728950e", "device (key)", "device (key)")]
    [InlineData("A.Name_of_something_that_is_rather_long_but_no_key 1/2", null, null)]
    public void What_is_private_is_taken_out(string text, string? hidden, string? withoutPaths)
    {
        Assert.Equal(hidden ?? text, PrivateWords.Hide(text));
        Assert.Equal(withoutPaths ?? text, PrivateWords.HidePaths(text));
    }
}

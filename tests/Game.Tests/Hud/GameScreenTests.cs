using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Tests.Hud;

/// <summary>A player's screen in a whole match.</summary>
[Collection(nameof(Alone))]
public sealed class GameScreenTests(PatientServer server) : IClassFixture<PatientServer>
{
    private static SceneObject Screen => World.Current.Find<GameScreen>()!.Owner;

    private static SceneObject Own => MatchGame.Mode.GetOwnerPlayer()!.GetPhotonView()!.Owner;

    [Fact]
    public void It_tells_the_score_the_kills_and_the_way_back_from_death()
    {
        using var game = new MatchGame(server, 1, MatchGame.Seconds(900));
        game.Begin("screen");
        var said = new List<string>();
        var (own, friend, enemy) = game.Players.First.Do(_ =>
        {
            NamedEvents.Register(NamedEvents.Global, TextAnnouncer.AnnouncerSays, (string words, float _) => said.Add(words));
            var me = MatchGame.Mode.GetOwnerPlayer()!;
            return (me.id, MatchGame.Mode.GetTeamMembers(me.team).First(info => info.id != me.id).id, MatchGame.Mode.GetTeamMembers(1 - me.team)[0].id);
        });
        game.Players.Until(_ => Own.Get<LocalPlayer>()!.IsReady && Text("Time") is not "00:00");
        game.Players.First.Do(_ => Assert.Matches("^1[0-5]:[0-5][0-9]$", Text("Time")));

        // Bots fight on meanwhile: only rows of the player are looked at.
        game.Kill(own, enemy);
        game.Players.Until(_ => int.Parse(Text("OwnPoints")) == MatchGame.Mode.TeamPoints[MatchGame.Mode.GetOwnerPlayer()!.team]);
        game.Players.First.Do(_ => Assert.Contains(Rows(), row => row.KillBG!.IsActive && row._killer!.Text == MatchGame.Mode.GetOwnerPlayer()!.name));
        game.Players.First.Do(_ => World.Current.Module<InputModule>().Played.Down(Key.Tab));
        game.Players.Until(static _ => World.Current.Find<GameInfoScreen>() is not null);
        game.Kill(own, enemy);
        game.Players.Until(static _ => World.Current.Find<GameInfoScreen>()!.YourTeamResult!.Text == Text("OwnPoints") && int.Parse(Text("OwnPoints")) > 1);
        game.Players.First.Do(_ => World.Current.Module<InputModule>().Played.Up(Key.Tab));
        for (var i = 0; i < 7; i++)
            game.Kill(i % 2 == 0 ? friend : enemy, i % 2 == 0 ? enemy : friend);
        game.Players.First.Do(_ => Assert.Equal(4, Rows().Count));
        game.Kill(friend, friend);
        game.Players.First.Do(_ => Assert.Contains(Rows(), row => !row._killer!.Owner.IsActive && row._target!.Text == MatchGame.Mode.GetPlayerGameInfoById(friend)!.name));
        Assert.NotEmpty(said);

        // Whoever leads goes on leading when both teams score in one frame.
        game.Players.First.Do(static _ => World.Current.Module<BehaviorManager>().IsEnabled = false);
        Score(50, 51);
        game.Players.First.Do(_ => said.Clear());
        Score(51, 52);
        Assert.Empty(game.Players.First.Do(_ => said.ToList()));
        game.Players.First.Do(static _ => World.Current.Module<BehaviorManager>().IsEnabled = true);

        game.Players.First.Do(_ => Own.Get<Health>()!.Damage(1000, default, Vector3.UnitZ, 1, MatchGame.Mode.GetPlayerGameInfoById(enemy)!.GetPhotonView()!.Owner));
        game.Players.Until(_ => Screen.FindDeep("Death")!.IsActive);
        game.Players.First.Do(_ =>
        {
            Assert.Equal(MatchGame.Mode.GetPlayerGameInfoById(enemy)!.name, Text("KillerName"));
            Assert.False(Screen.FindDeep("Monitors")!.IsActive);
            Assert.False(Screen.FindDeep("Respawn")!.IsActive);
        });
        game.Players.Until(_ => Screen.FindDeep("Respawn")!.IsActive);
        game.Players.First.Do(_ => Screen.FindDeep("Respawn")!.Get<Button>()!.Click());
        game.Players.Until(_ => Own.Get<Health>()!.IsAlive() && Screen.FindDeep("Monitors")!.IsActive);
        game.Players.First.Do(_ => Assert.False(Screen.FindDeep("Death")!.IsActive));

        // Leaving early books the player's form, too.
        game.Players.First.Do(_ => World.Current.Module<InputModule>().Played.Strike(Key.Escape));
        game.Players.Until(static _ => World.Current.Find<GameInfoScreen>() is not null);
        game.Players.First.Do(one =>
        {
            World.Current.Find<GameInfoScreen>()!.OnQuitButtonClick();
            Assert.InRange(one.User.form, 1, 20);
        });

        void Score(int own, int enemy)
        {
            game.Players.First.Do(_ => MatchGame.Mode.TeamPoints = MatchGame.Mode.GetOwnerPlayer()!.team == 0 ? [own, enemy] : [enemy, own]);
            game.Players.Until(_ => Text("OwnPoints") == $"{own}");
        }
    }

    [Fact]
    public void Once_the_fight_is_over_Escape_leaves_a_message_and_Enter_goes_on()
    {
        using var game = new MatchGame(server, 1, MatchGame.Dummies);
        game.Begin("message");
        // The good copy of the player's file was made while the level loaded: its waits for the disk would be felt in the fight.
        game.Players.First.Do(static one =>
        {
            var copy = Path.Combine(DataFolders.Persistent, "user.db.last");
            var made = File.GetLastWriteTimeUtc(copy);
            one.Data.AddCurrency(MoneyType.SoftCurrency, 1);
            Assert.Equal(made, File.GetLastWriteTimeUtc(copy));
        });

        game.Players.First.Do(static _ => App.Instance.Dispatch(NotificationType.ShowAlert, new ShowAlertNotificationParams { AlertType = AlertDialogType.Ok }));
        Strike();
        game.Players.First.Do(static _ =>
        {
            Assert.NotNull(World.Current.Find<AlertDialog>());
            MatchGame.Mode.GameEnd();
        });
        game.Players.Until(static _ => World.Current.Find<GameInfoScreen>() is not null);
        Strike();
        game.Players.First.Do(static _ => Assert.Null(World.Current.Find<AlertDialog>()));
        Assert.False(game.Players.First.Do(static _ => World.Current.Find<GameInfoScreen>()!.RatingPage!.IsActive));
        Strike(Key.Enter);
        Assert.True(game.Players.First.Do(static _ => World.Current.Find<GameInfoScreen>()!.RatingPage!.IsActive));

        void Strike(Key key = Key.Escape)
        {
            Wait();
            game.Players.First.Do(_ => World.Current.Module<InputModule>().Played.Strike(key));
            Wait();
        }

        void Wait()
        {
            for (var i = 0; i < 40; i++)
                game.Players.Step();
        }
    }

    private static string Text(string part) => Screen.FindDeep(part)!.Get<Label>()!.Text;

    private static List<KillReportInfoField> Rows() => Screen.GetAllInChildren<KillReportInfoField>();
}

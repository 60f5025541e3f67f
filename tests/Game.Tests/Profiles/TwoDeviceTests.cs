using System.Text.Json;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Services;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;
using static Sixfold.Game.Tests.Match.LobbyOf;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>Tests of one player with a desktop and a laptop.</summary>
public abstract class TwoDeviceTests : ServedTests
{
    protected const int Before = 900;
    protected const int Evening = 5000;

    protected TwoDeviceTests() => (Desktop, Laptop) = (NewFolder(), NewFolder());

    protected string Desktop { get; }

    protected string Laptop { get; }

    internal static void Copy(string from, string to)
    {
        foreach (var file in Directory.GetFiles(to))
            File.Delete(file);
        foreach (var file in Directory.GetFiles(from))
            File.Copy(file, Path.Combine(to, Path.GetFileName(file)), overwrite: true);
    }

    protected static PlayerBackend Backend(PlayerGame game) => game.World.Module<PlayerBackend>();

    protected static void GoOnHere(PlayerGame game)
    {
        game.Until(() => Views.GetOpenedDialogByName(ViewName.AlertDialog) is { IsAnimating: false });
        var question = (AlertDialog)Views.GetOpenedDialogByName(ViewName.AlertDialog)!;
        Assert.Equal(LocaleService.Current!.GetString("ids_played_elsewhere"), question.bodyTextField!.Text);
        question.OnPositiveClick();
    }

    protected static int MoneyIn(string keptFile)
    {
        using var body = JsonDocument.Parse(Gzip.Unpack(File.ReadAllBytes(keptFile)));
        return body.RootElement.GetProperty("User")[0].GetProperty("softCurrency").GetInt32();
    }

    protected static void SignInAs(string name) => ((BackendSignIn)Platforms.SignIn).Ask = (_, answer) => answer((name, "secret"));

    protected static void WinZombieLevel(PlayerGame game) => UserDBManager.SaveTogether(() =>
    {
        game.Data.AddCurrency(MoneyType.SoftCurrency, 1);
        game.World.Content.Load<GrindSettings>("Settings/GrindSettings")!.BookLevel((int)SceneIds.ZombieGameLevels.Zombie);
    });

    protected static void Buy(PlayerGame game)
    {
        var store = App.Instance.Get<StoreService>()!;
        game.Until(store.IsInitialized);
        ((LocalStore)Platforms.Store).Confirm = static (_, answer) => answer(null);
        var before = game.User.deliveredPurchases;
        store.BuyProduct("gold_80", null, null);
        game.Until(() => game.User.deliveredPurchases != before);
    }

    protected static void Play(PlayerGame game, int matches = 5)
    {
        for (var i = 0; i < matches; i++)
        {
            game.EnterMatch();
            game.Data.AddCurrency(MoneyType.SoftCurrency, Evening / 5);
            game.Data.AddGamePlayCount(1, autoSave: true);
            WriteableDBRecord.ActiveSceneName = () => SceneIds.Lobby;
            UserDBManager.Flush();
        }
    }

    protected PlayerGame Start(string folder, TestServer? server = null) => PlayerGame.Online(folder, server ?? Server);

    /// <summary>The desktop, in the lobby.</summary>
    protected GameThread<PlayerGame> LeaveOpen()
    {
        var open = new GameThread<PlayerGame>(() => Start(Desktop));
        open.Do(game =>
        {
            game.EnterLobby(Server);
            // What the lobby notes of itself would otherwise come after the upload, as a change of this device's own.
            var settled = game.World.Clock.RealNow + 2;
            game.Until(() => game.World.Clock.RealNow > settled);
            game.Upload();
        });
        return open;
    }

    protected void PlayEvening(string folder)
    {
        using var game = Start(folder);
        Play(game);
        game.Upload();
    }

    protected (int Money, bool WasDamaged) MoneyOn(string folder)
    {
        using var game = Start(folder);
        return (game.Data.SoftCurrency, UserDBManager.WasDamaged);
    }

    protected void SignOut(string folder)
    {
        using var game = Start(folder);
        Assert.NotNull(game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.UnlinkGoogleAccount(done))));
    }

    protected void GiveFromOperator(string folder)
    {
        using var game = Start(folder);
        SetOwnData(game, UserDBManager.FROM_ADMIN_KEY, new UpdateUserData { softCurrency = new IntValue { value = 100, enabled = true } }.ToBase64());
    }

    /// <summary>The laptop signs in to the desktop's account.</summary>
    protected void ShareAccount(string name = "anna")
    {
        using (var game = Start(Desktop))
        {
            SignInAs(name);
            game.Data.AddCurrency(MoneyType.SoftCurrency, Before);
            // Otherwise the lobby gives the player the day's reward.
            (game.User.currentDayForReward, game.User.lastLoginDate) = (1, DateTime.UtcNow);
            // Otherwise a game that starts over leads to the training.
            game.User.isBattleTutorialFinished = game.User.isMetaTutorialFinished = true;
            game.User.Save();
            Assert.NotNull(game.Ask<Done?>(done => game.World.StartRoutine(game.Backend.LinkGoogleAccount(done))));
            game.Upload();
        }

        using (var game = Start(Laptop))
        {
            SignInAs(name);
            Assert.True(game.Ask<bool>(done => game.Backend.LinkToGoogleAccount((isMoved, _) => done(isMoved), "")));
        }

        Assert.Equal((Before, false), MoneyOn(Laptop));
    }
}

using System.Text.Json;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Match;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>One of the player's devices in a story: its data folder, and the program while it runs.</summary>
internal sealed class StoryDevice(string folder) : IDisposable
{
    /// <summary>Marks what was earned, in a list of the profile that takes any number.</summary>
    private const int FirstMark = 1_000_000;

    private readonly string backup = Path.Combine(folder, "backup");
    private readonly HashSet<string> told = [];
    private GameThread<PlayerGame>? program;
    private TestServer? place;
    private bool hasLobby;

    /// <summary>What comes back from the backup.</summary>
    public enum Putback
    {
        Folder,
        Profile,

        /// <summary>Nothing, but the game has to help itself.</summary>
        Damage,
    }

    public bool IsOpen => program is not null;

    public bool HasBackup => Directory.Exists(backup);

    /// <summary>The program would log the player in again.</summary>
    public bool IsAway => program is not null && program.Do(static game => !game.Backend.IsOnline);

    /// <summary>The player went on with the other device, and hasn't said yet whether he comes back to this one.</summary>
    public bool IsAsked => program is not null && program.Do(static _ => ProfileState.Current.IsUndecided);

    /// <summary>What is in a copy of the profile: marks, and the numbers of purchases.</summary>
    public static HashSet<string> Read(string? marks, string? purchases) =>
    [
        .. (marks ?? "").Split(';').Where(static mark => int.TryParse(mark, out var number) && number >= FirstMark),
        .. (purchases ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries),
    ];

    /// <summary>The lobby comes only once it has something to ask, since it costs more time than all the rest.</summary>
    public void Open(TestServer server)
    {
        (place, hasLobby) = (server, false);
        program = new GameThread<PlayerGame>(() => PlayerGame.Online(folder, server));
    }

    /// <summary>When the game starts over, as with another copy of the profile, the player waits for that.</summary>
    public void Do(Action<PlayerGame> work) => Do(game =>
    {
        work(game);
        return true;
    });

    /// <inheritdoc cref="Do(Action{PlayerGame})"/>
    public T Do<T>(Func<PlayerGame, T> work) => program!.Do(game =>
    {
        game.Until(() => IsPlayable(game));
        return work(game);
    });

    /// <summary>Seconds of the game, in which it uploads and hears of the other device.</summary>
    public void Wait(float seconds) => Do(game => Wait(game, seconds));

    /// <summary>Something that counts, with its mark, in one step.</summary>
    public void Earn(int number, Action<PlayerGame> what) => Do(game => UserDBManager.SaveTogether(() =>
    {
        Mark(game, number);
        what(game);
    }));

    /// <summary>
    /// A match whose result the player learns before returning to the lobby. News of the other device may arrive in between.
    /// </summary>
    public void Fight(int number)
    {
        Do(game =>
        {
            Answer(game, goesOn: false);
            game.EnterMatch();
            // Any other scene does: in the lobby the program would log in again meanwhile.
            if (hasLobby)
                Go("Viewer");
            UserDBManager.SaveTogether(() =>
            {
                Mark(game, number);
                game.Data.AddGamePlayCount(1, autoSave: true);
            });
            Wait(game, 1);
            WriteableDBRecord.ActiveSceneName = static () => SceneIds.Lobby;
            if (hasLobby)
                Go(SceneIds.Lobby);
            UserDBManager.Flush();

            void Go(string scene)
            {
                game.World.LoadScene(scene);
                game.Until(() => game.World.ActiveScene.Name == scene);
            }
        });
    }

    /// <summary>What the player does in the lobby once the program isn't online.</summary>
    /// <param name="goesOn">The answer when asked whether to go on with this device.</param>
    public void ComeBack(bool goesOn) => program!.Do(game =>
    {
        if (!hasLobby)
            game.EnterLobby(place!);
        hasLobby = true;
        // As a search for other players does.
        if (goesOn)
            ProfileState.Current.AskAgain();
        game.Until(() =>
        {
            Answer(game, goesOn);
            return IsPlayable(game) && (game.Backend.IsOnline || (!goesOn && ProfileState.Current is { Stage: ProfileStage.Elsewhere, IsUndecided: false }));
        });
    });

    /// <summary>Until the server has all there is, and a coin.</summary>
    public void Settle()
    {
        Do(static game => game.Data.AddCurrency(MoneyType.SoftCurrency, 1));
        for (var tries = 0; !Do(static game => !UserDBManager.NeedSaveToServer && game.World.Module<PlayerBackend>().Has(UserDBManager.SaveToBytes())); tries++)
        {
            Assert.True(tries < 40, Do(static game => $"{ProfileState.Current.Stage} {string.Join('\n', game.Lines.TakeLast(20))}"));
            if (IsAway)
                ComeBack(goesOn: true);
            Wait(1);
        }
    }

    public void Close()
    {
        program?.Dispose();
        program = null;
    }

    public void Kill()
    {
        var left = Do(static game => game.Kill());
        Close();
        TwoDeviceTests.Copy(left, folder);
        Directory.Delete(left, recursive: true);
    }

    /// <summary>The player keeps a copy of all that the closed program has left.</summary>
    public void BackUp() => TwoDeviceTests.Copy(folder, Directory.CreateDirectory(backup).FullName);

    /// <summary>
    /// Closes the program, and an older copy takes the place of what it has written. Not while this device alone has something: that would be
    /// lost by the player's own doing.
    /// </summary>
    public bool TryRestore(Putback what)
    {
        Wait(3);
        var isSaved = Do(static game => !UserDBManager.NeedSaveToServer && game.World.Module<PlayerBackend>() is { MayUpload: true } backend && backend.Has(UserDBManager.SaveToBytes()));
        ReadKept();
        Close();
        if (!isSaved)
            return false;
        switch (what)
        {
            case Putback.Folder:
                TwoDeviceTests.Copy(backup, folder);
                break;
            case Putback.Profile:
                // The second has what a stopped program had not yet moved into the first.
                foreach (var name in (string[])["user.db", "user.db-wal"])
                {
                    File.Delete(Path.Combine(folder, name));
                    if (File.Exists(Path.Combine(backup, name)))
                        File.Copy(Path.Combine(backup, name), Path.Combine(folder, name));
                }

                break;
            default:
                File.WriteAllText(Path.Combine(folder, "user.db"), new string('x', 5000));
                break;
        }

        return true;
    }

    /// <summary>All that lies aside and that the player was told of, at any time or now.</summary>
    public HashSet<string> ReadKept()
    {
        Do(_ => Read(ProfileNews.Describe(LocaleService.Current!) ?? ""));
        return told;
    }

    public void Dispose() => Close();

    private static void Mark(PlayerGame game, int number) => game.User.AddNewUnlockedItem = FirstMark + number;

    private bool IsPlayable(PlayerGame game)
    {
        Answer(game, goesOn: null);
        return !hasLobby || (SceneIds.IsInLobby && UserDBManager.IsSettled && game.World.Find<LoadingBar>() is null);
    }

    private void Wait(PlayerGame game, float seconds)
    {
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            game.World.Step(0.1f);
            Answer(game, goesOn: null);
            Thread.Sleep(5);
        }
    }

    /// <summary>Reads what is told, and answers whether the player goes on here; null leaves that open.</summary>
    private void Answer(PlayerGame game, bool? goesOn)
    {
        if (game.World.Find<LoadingBar>() is { alertWindow.IsActiveInHierarchy: true } bar)
        {
            Read(bar.alertInfo!.Text);
            bar.alertButtonOK!.Click();
        }

        if (App.Instance.Get<DialogsService>()?.GetOpenedDialogByName(ViewName.AlertDialog) is not AlertDialog { IsAnimating: false } alert)
            return;
        var text = alert.bodyTextField!.Text;
        if (text != LocaleService.Current!.GetString("ids_played_elsewhere"))
            goesOn = true;
        Read(text);
        if (goesOn == true)
            alert.OnPositiveClick();
        else if (goesOn == false)
            alert.OnNegativeClick();
    }

    /// <param name="news">A message that names files with what lies aside.</param>
    private void Read(string news)
    {
        var kept = Path.Combine(folder, "kept");
        foreach (var file in Directory.Exists(kept) ? Directory.GetFiles(kept) : [])
        {
            if (!news.Contains(Path.GetFileName(file), StringComparison.Ordinal))
                continue;
            using var body = JsonDocument.Parse(Gzip.Unpack(File.ReadAllBytes(file)));
            var user = body.RootElement.GetProperty("User")[0];
            told.UnionWith(Read(Text("unlockedItemsList"), Text("deliveredPurchases")));

            string? Text(string field) => user.TryGetProperty(field, out var value) ? value.GetString() : null;
        }
    }
}

using System.Text.Json;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Backend;
using Sixfold.Server.Tests;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>One of the player's devices in a story: its data folder, and the program while it runs.</summary>
internal sealed class StoryDevice(string folder) : IDisposable
{
    /// <summary>Marks what was earned, in a list of the profile that takes any number.</summary>
    private const int FirstMark = 1_000_000;

    private GameThread<PlayerGame>? program;

    public bool IsOpen => program is not null;

    /// <summary>The program would log the player in again.</summary>
    public bool IsAway => program is not null && program.Do(static game => !game.Backend.IsOnline);

    /// <summary>What is in a copy of the profile: marks, and the numbers of purchases.</summary>
    public static HashSet<string> Read(string? marks, string? purchases) =>
    [
        .. (marks ?? "").Split(';').Where(static mark => int.TryParse(mark, out var number) && number >= FirstMark),
        .. (purchases ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries),
    ];

    public void Open(TestServer server) => program = new GameThread<PlayerGame>(() => PlayerGame.Online(folder, server));

    public void Do(Action<PlayerGame> work) => program!.Do(work);

    public T Do<T>(Func<PlayerGame, T> work) => program!.Do(work);

    /// <summary>Seconds of the game, in which it uploads and hears of the other device.</summary>
    public void Wait(float seconds) => Do(game =>
    {
        for (var frame = 0; frame < seconds * 10; frame++)
        {
            game.World.Step(0.1f);
            Thread.Sleep(5);
        }
    });

    /// <summary>Something that counts, with its mark, in one step.</summary>
    public void Earn(int number, Action<PlayerGame> what) => Do(game => UserDBManager.SaveTogether(() =>
    {
        game.User.AddNewUnlockedItem = FirstMark + number;
        what(game);
    }));

    /// <summary>
    /// A match whose result the player learns before returning to the lobby. News of the other device may arrive in between.
    /// </summary>
    public void Fight(int number)
    {
        Do(static game => game.EnterMatch());
        Earn(number, static game => game.Data.AddGamePlayCount(1, autoSave: true));
        Wait(1);
        Do(static _ =>
        {
            WriteableDBRecord.ActiveSceneName = static () => SceneIds.Lobby;
            UserDBManager.Flush();
        });
    }

    /// <summary>What an open program does in the lobby once it isn't online.</summary>
    /// <param name="goesOn">The player's answer when asked whether to go on with this device.</param>
    public void ComeBack(bool goesOn) => Do(game =>
    {
        game.Ask<bool>(done => game.Backend.LookElsewhere(() => done(true)));
        var state = ProfileState.Current;
        if (state.Stage == ProfileStage.Elsewhere && !goesOn)
            state.LookRound();
        else
            state.ComeBack();
        if (state.Stage == ProfileStage.Elsewhere || game.Ask<LoginAnswer?>(game.Backend.LoginPlayFab) is null)
            return;
        if (game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData) is { } data)
            ProfileRestore.Settle(data, game.Backend);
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

    /// <summary>What lies aside and was told: the open program names the files.</summary>
    public IEnumerable<string> ReadKept()
    {
        var news = Do(static _ => ProfileNews.Describe(LocaleService.Current!)) ?? "";
        var kept = Path.Combine(folder, "kept");
        foreach (var file in Directory.Exists(kept) ? Directory.GetFiles(kept) : [])
        {
            if (!news.Contains(Path.GetFileName(file), StringComparison.Ordinal))
                continue;
            using var body = JsonDocument.Parse(Gzip.Unpack(File.ReadAllBytes(file)));
            var user = body.RootElement.GetProperty("User")[0];
            foreach (var mark in Read(Text("unlockedItemsList"), Text("deliveredPurchases")))
                yield return mark;

            string? Text(string field) => user.TryGetProperty(field, out var value) ? value.GetString() : null;
        }
    }

    public void Dispose() => Close();
}

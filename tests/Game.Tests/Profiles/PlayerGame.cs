using System.Runtime.CompilerServices;
using Sixfold.Engine;
using Sixfold.Game.Boot;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Friends;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Game.Tests.Core;
using Sixfold.Online;
using Sixfold.Online.Backend;
using Sixfold.Online.Rooms;
using Sixfold.Server.Tests;
using Wait = Sixfold.Server.Tests.Wait;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>The game of one player, without a window.</summary>
public sealed class PlayerGame : IDisposable
{
    private readonly TestFolder content;
    private readonly TestLog log = new();

    /// <param name="folder">Keeps the player's data for the next game; without one the data ends with this.</param>
    /// <param name="server">Without one the game is offline.</param>
    /// <param name="files">Content in place of the game's own.</param>
    public PlayerGame(string? folder = null, ServerAddress? server = null, params (string Path, string Text)[] files)
    {
        content = new TestFolder(files);
        World = new World(new WorldOptions { ContentFolders = [content.Root, .. ContentFolder.FindAll()], DataFolder = folder, ClockStart = LateClock.Start });
        PlayerBackend.Address = server ?? new ServerAddress("127.0.0.1", 1);
        World.LoadScene(0);
        App.Initialize(boots: false);
        Until(() => App.Instance.Get<PlayFabService>()?.GetStatus() == ServiceStatus.Running);
        // The boot would have taken its sign away.
        World.Find("LoadingLogo")?.Destroy();
        DBManager.Init(null, false).MoveNext();
        Assert.True(UserDBManager.WasInited, string.Join('\n', Lines));
    }

    public World World { get; }

    public IReadOnlyList<string> Lines => log.Lines;

    public PlayerDataService Data => App.Instance.Get<PlayerDataService>()!;

    public IFriendService Friends => App.Instance.Get<IFriendService>()!;

    public IPartyService Parties => App.Instance.Get<IPartyService>()!;

    public PlayFabService Backend => App.Instance.Get<PlayFabService>()!;

    public UserRecord User => UserDBManager.user.Current;

    /// <summary>A file with progress that lost against another copy; null when there is none.</summary>
    public string? KeptFile => Directory.Exists(KeptFolder) ? Directory.GetFiles(KeptFolder).MaxBy(File.GetLastWriteTimeUtc) : null;

    private static string KeptFolder => Path.Combine(DataFolders.Persistent, "kept");

    /// <summary>Logged in, and in the chat.</summary>
    public static PlayerGame Online(string folder, TestServer server)
    {
        var game = new PlayerGame(folder, server.Server.BackendAddress);
        game.LogIn();
        game.Until(() => game.Backend.PhotonAuthToken is not null);
        // Here the chat has another port than the backend, which is connected already.
        PlayerBackend.Address = server.Server.Address;
        game.Until(() => App.Instance.Get<ChatService>()!.IsConnected);
        return game;
    }

    public void Frames(int count, float seconds = 0.02f) => World.Frames(count, seconds);

    /// <summary>The game's time runs ahead of the clock, but hardly while a room has to answer: on a busy machine the game would give up.</summary>
    public void Until(Func<bool> isDone, [CallerArgumentExpression(nameof(isDone))] string what = "") =>
        Wait.Until(isDone, () => World.Step(Network.Client.State is ClientState.Connecting or ClientState.Joining ? 0.002f : 0.02f), what: what);

    /// <summary>Waits for the answer to a request.</summary>
    public T Ask<T>(Action<Action<T>> request)
    {
        var answers = new List<T>();
        request(answers.Add);
        Until(() => answers.Count > 0);
        return answers.Single();
    }

    /// <summary>Logs in as the boot does. True for a new player, who then has the first things.</summary>
    public bool LogIn()
    {
        ProfileState.Current.StartOver();
        Assert.NotNull(Ask<LoginAnswer?>(Backend.LoginPlayFab));
        var data = Ask<IReadOnlyDictionary<string, UserDataValue>?>(Backend.LoadUserData);
        Assert.NotNull(data);
        var isNew = ProfileRestore.Settle(data, Backend);
        if (isNew)
        {
            User.firstInitDone = true;
            User.Save();
        }

        return isNew;
    }

    /// <summary>Gives a new player the first things, as the boot does.</summary>
    public void GiveFirstItems()
    {
        User.firstInitDone = false;
        var items = new FirstItems();
        World.StartRoutine(PlayerStartedItems.PreloadInstance());
        World.StartRoutine(items.LoadDefaultItemsToUser());
        Until(() => items.IsLoaded);
    }

    /// <summary>Until the backend has all there is.</summary>
    public void Upload() => Until(() => !UserDBManager.NeedSaveToServer && World.Module<PlayerBackend>().Uploaded is { } uploaded && uploaded.AsSpan().SequenceEqual(UserDBManager.SaveToBytes()));

    /// <summary>Saves wait for the end of a match from here on.</summary>
    public void EnterMatch() => WriteableDBRecord.ActiveSceneName = () => "Match";

    /// <summary>Stops the game as a power cut would. What it leaves behind is a data folder inside its own.</summary>
    public string Kill()
    {
        ProfileState.Current.Doubt();
        var folder = World.Options.DataFolder!;
        var left = Directory.CreateDirectory(Path.Combine(folder, "left")).FullName;
        foreach (var file in Directory.GetFiles(folder))
            File.Copy(file, Path.Combine(left, Path.GetFileName(file)));
        return left;
    }

    public void Dispose()
    {
        World.Dispose();
        log.Dispose();
        content.Dispose();
    }
}

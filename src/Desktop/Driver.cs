using System.Collections.Concurrent;
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Raylib_cs;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Transform = Sixfold.Engine.Transform;

namespace Sixfold.Desktop;

/// <summary>
/// Plays the program by orders from standard input, one a line, each answered by one line: "ok ..." or "failed ...". Tests
/// see and do through it what a player does with eyes and hands.
/// </summary>
internal sealed class Driver : IDisposable
{
    private const string Orders = """
        wait NAME [SECONDS]   until a thing of this name is there and active (default 30)
        gone NAME [SECONDS]   until none is
        is NAME               "there" or "gone"
        click NAME            the middle of the thing, once it can be touched
        clickat X Y           a point, in reference pixels from the lower left
        turn NOTCHES NAME     the mouse's wheel over the middle of the thing
        key KEY               strikes it; hold KEY and let KEY
        type TEXT
        read NAME             the text it shows
        place NAME            where its middle is, in the window's pixels from the upper left, once it can be touched
        look NAME             degrees from the middle of the view to a thing in the world, right and up, and its distance
        way NAME              the same for where the way to it goes on, around whatever stands there
        foe                   the same for the nearest enemy, after "seen"; after "hidden" it is where the way to him goes on; or "none"
        hurry                 ends the wait for other players; a running match is left three more seconds
        decide win            the player defeats the nearest enemy; or "decide loss". "done", or "not now" when somebody is dead or can't be harmed
        view CAMERA [PART]    looks through another of the lobby's cameras, at a part of the player's character
        scene                 the active scene's name
        load SCENE            goes there; anywhere but in the menus, progress is written at the end only
        earn NUMBER [WHAT]    gives the player this much money, as a match would; or "Hard" for gold, "Keys"
        shot FILE.png         keeps a picture of the window
        record FILE.wav       writes down all that is heard from now on, which leaves the loudspeakers silent; without a file, ends it
        hum HERTZ             the player hums this tone into his microphone from his next talk on
        pace                  the frames since it was last asked: the middle and the longest one, in milliseconds, their number, and how many seconds they last if none takes more than a 25th
        memory                megabytes in use once all that nobody needs is cleared away
        sleep SECONDS
        quit
        """;

    private const double SecondsForTouch = 5;

    /// <summary>Milliseconds of a frame on a machine that has time for the game, at most.</summary>
    private const double LongestFrame = 40;

    private readonly World world;
    private readonly ConcurrentQueue<string> lines = new();
    private readonly List<double> frames = [];
    private Func<string?>? pending;
    private SoundRecording? recording;
    private long lastFrame = Stopwatch.GetTimestamp();

    /// <summary>Seconds since the start by which an order waits for something: a long frame counts for little, as others have the machine then.</summary>
    private double patience;

    public Driver(World world)
    {
        this.world = world;
        new Thread(ReadLines) { IsBackground = true, Name = "Orders" }.Start();
    }

    /// <summary>Only for orders that play input. All others must find the program with the real devices alone.</summary>
    private PlayedInput Hands => world.Module<InputModule>().Played;

    /// <summary>Once a frame, after it was drawn.</summary>
    public void Step()
    {
        var now = Stopwatch.GetTimestamp();
        frames.Add(Stopwatch.GetElapsedTime(lastFrame, now).TotalMilliseconds);
        patience += Math.Min(frames[^1], LongestFrame) / 1000;
        lastFrame = now;
        string? answer;
        try
        {
            if (pending is null)
            {
                if (!lines.TryDequeue(out var line))
                    return;
                pending = Begin(line);
            }
            answer = pending();
        }
        catch (Exception error)
        {
            answer = "failed " + error.Message.ReplaceLineEndings(" ");
        }
        if (answer is null)
            return;
        pending = null;
        Console.WriteLine(answer);
        Console.Out.Flush();
    }

    public void Dispose() => recording?.Dispose();

    private void ReadLines()
    {
        while (Console.In.ReadLine() is { } line)
            if (line.Trim().Length > 0)
                lines.Enqueue(line.Trim());
        // The program that gives the orders is gone.
        lines.Enqueue("quit");
    }

    /// <summary>Begins an order. The result is asked each frame until it gives the answer.</summary>
    private Func<string?> Begin(string line)
    {
        var blank = line.IndexOf(' ');
        var order = blank < 0 ? line : line[..blank];
        var rest = blank < 0 ? "" : line[(blank + 1)..].Trim();
        switch (order)
        {
            case "help":
                return () => "ok " + Orders.ReplaceLineEndings("; ");
            case "wait":
                return Until(rest, isThere: true);
            case "gone":
                return Until(rest, isThere: false);
            case "is":
                return () => Find(rest) is null ? "ok gone" : "ok there";
            case "click":
                return OnceTouchable(rest, thing =>
                {
                    Hands.Click(thing);
                    pending = Played;
                    return null;
                });
            case "clickat":
                var numbers = ValueText.Numbers(rest, 2);
                Hands.Click(new Vector2(numbers[0], numbers[1]));
                return Played;
            case "turn":
                var (notches, over) = (ValueText.Numbers(rest[..rest.IndexOf(' ')], 1)[0], rest[(rest.IndexOf(' ') + 1)..]);
                return OnceTouchable(over, thing =>
                {
                    Hands.MoveTo(PlayedInput.MiddleOf(thing)).Turn(notches);
                    pending = Played;
                    return null;
                });
            case "key":
                Hands.Strike(Enum.Parse<Key>(rest, ignoreCase: true));
                return Played;
            case "hold":
                Hands.Down(Enum.Parse<Key>(rest, ignoreCase: true));
                return Played;
            case "let":
                Hands.Up(Enum.Parse<Key>(rest, ignoreCase: true));
                return Played;
            case "type":
                Hands.Type(rest);
                return Played;
            case "read":
                return () => Find(rest)?.GetInChildren<Label>() is { } label ? "ok " + label.Text.ReplaceLineEndings(" ") : $"failed {rest} shows no text";
            case "place":
                return OnceTouchable(rest, thing => "ok " + PlaceOf(thing));
            case "look":
                return () => Find(rest) is { } seen && Camera.Main is { } eye ? "ok " + DirectionOf(seen, eye) : $"failed there is no {rest}";
            case "way":
                return () => Find(rest) is { } goal && new Battlefield(world).DescribeWay(goal) is { } way ? "ok " + way : $"failed there is no way to {rest}";
            case "foe":
                return () => "ok " + new Battlefield(world).DescribeFoe();
            case "hurry":
                if (GameModeManager.CurrentGameMode is { } mode)
                    mode.GameTimeLeft = 3;
                else
                    App.Instance.Get<INetService>()!.SetWaitingComplete();
                return () => "ok";
            case "decide":
                return () => new Battlefield(world).Decide(wins: rest == "win") ? "ok done" : "ok not now";
            case "view":
                var words = rest.Split(' ');
                object? part = words.Length > 1 ? Enum.Parse<PlayerOrbitHeightType>(words[1]) : null;
                App.Instance.Dispatch(NotificationType.SelectLobbyCamera, SelectLobbyCameraParams.Get(Enum.Parse<LobbyCameraType>(words[0]), part));
                return static () => "ok";
            case "scene":
                return () => "ok " + world.ActiveScene.Name;
            case "load":
                var loading = world.LoadScene(rest);
                return () => !loading.IsDone ? null : loading.Scene is null ? $"failed {rest} can't be read" : "ok";
            case "earn":
                var amount = rest.Split(' ');
                var money = Enum.Parse<MoneyType>((amount.ElementAtOrDefault(1) ?? "Soft") + "Currency");
                App.Instance.Get<IPlayerDataService>()!.AddCurrency(money, int.Parse(amount[0], CultureInfo.InvariantCulture));
                return () => "ok";
            case "shot":
                return () => Shoot(rest);
            case "record":
                recording?.Dispose();
                recording = rest.Length > 0 ? new SoundRecording(world, rest, isLive: true) : null;
                return static () => "ok";
            case "hum":
                Platforms.Microphone = new PlayedMicrophone(ValueText.Numbers(rest, 1)[0]);
                return static () => "ok";
            case "pace":
                return TellPace;
            case "memory":
                return static () => string.Create(CultureInfo.InvariantCulture, $"ok {GC.GetTotalMemory(forceFullCollection: true) / 1_000_000.0:0.0}");
            case "sleep":
                var end = world.Clock.RealNow + ValueText.Numbers(rest, 1)[0];
                return () => world.Clock.RealNow < end ? null : "ok";
            case "quit":
                return () =>
                {
                    world.Quit();
                    return "ok";
                };
            default:
                return () => $"failed unknown order {order}";
        }

        string? Played() => Hands.IsPlaying ? null : "ok";
    }

    private string TellPace()
    {
        frames.Sort();
        var seconds = frames.Sum(static frame => Math.Min(frame, LongestFrame)) / 1000;
        var answer = string.Create(CultureInfo.InvariantCulture, $"ok {frames[frames.Count / 2]:0.0} {frames[^1]:0.0} {frames.Count} {seconds:0.0}");
        frames.Clear();
        return answer;
    }

    private Func<string?> Until(string rest, bool isThere)
    {
        var seconds = 30f;
        var last = rest.LastIndexOf(' ');
        if (last > 0 && float.TryParse(rest[last..], CultureInfo.InvariantCulture, out var asked))
            (seconds, rest) = (asked, rest[..last]);
        var end = patience + seconds;
        return () => Find(rest) is not null == isThere ? "ok"
            : patience > end ? $"failed {rest} is {(isThere ? "not there" : "still there")} after {seconds} s in {world.ActiveScene.Name}"
            : null;
    }

    /// <summary>Waits as a person would before clicking, while a button still moves in, is covered or is greyed out.</summary>
    private Func<string?> OnceTouchable(string name, Func<SceneObject, string?> then)
    {
        var end = patience + SecondsForTouch;
        return () => Find(name) is not { } thing ? $"failed there is no {name}"
            : IsTouchable(thing) || patience > end ? then(thing)
            : null;
    }

    private bool IsTouchable(SceneObject thing) => thing.Get<Selectable>() is not { } control
        || (control.IsInteractable && world.Module<CanvasModule>().Pick(PlayedInput.MiddleOf(thing)) is { } hit && hit.Transform.IsBelow(thing.Transform));

    /// <summary>"Name", or "Name/Child"; the last one on screen, which is in front.</summary>
    private SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        var name = slash < 0 ? path : path[..slash];
        SceneObject? found = null;
        foreach (var transform in world.FindAll<Transform>())
        {
            if (transform.Owner.Name != name && !transform.Owner.Name.StartsWith(name + "_id:", StringComparison.Ordinal))
                continue;
            var thing = slash < 0 ? transform.Owner : transform.Find(path[(slash + 1)..])?.Owner ?? transform.Owner.FindDeep(path[(slash + 1)..]);
            if (thing is { IsActiveInHierarchy: true })
                found = thing;
        }
        return found;
    }

    private string PlaceOf(SceneObject shown)
    {
        var camera = world.Module<CameraModule>();
        var middle = PlayedInput.MiddleOf(shown) * camera.PixelScale;
        return string.Create(CultureInfo.InvariantCulture, $"{middle.X:0} {camera.PixelSize.Y - middle.Y:0}");
    }

    private static string DirectionOf(SceneObject seen, Camera eye) => DirectionOf(seen.Transform.Position, eye);

    internal static string DirectionOf(Vector3 place, Camera eye)
    {
        var to = place - eye.Transform.Position;
        var view = new Vector3(Vector3.Dot(to, eye.Transform.Right), Vector3.Dot(to, eye.Transform.Up), Vector3.Dot(to, eye.Transform.Forward));
        var (right, up) = (MathF.Atan2(view.X, view.Z), MathF.Atan2(view.Y, new Vector2(view.X, view.Z).Length()));
        return string.Create(CultureInfo.InvariantCulture, $"{float.RadiansToDegrees(right):0.00} {float.RadiansToDegrees(up):0.00} {to.Length():0.00}");
    }

    private static string Shoot(string path)
    {
        var picture = Raylib.LoadImageFromScreen();
        var isWritten = Raylib.ExportImage(picture, path);
        Raylib.UnloadImage(picture);
        return isWritten ? "ok" : $"failed {path} can't be written";
    }
}

using System.Collections;

namespace Sixfold.Engine;

/// <summary>
/// One running game: its scenes, time, routines, content and modules. It is stepped from outside, by the window's loop or
/// by hand. Everything in it belongs to the thread that made it; a second world lives on a thread of its own.
/// </summary>
public sealed class World : IDisposable
{
    [ThreadStatic]
    private static World? current;

    private static int places;

    private readonly Dictionary<Type, WorldModule> modulesByType = [];
    private readonly Scene kept = new("Kept", -1);
    private readonly SceneLoader loader;
    private bool isShutDown;

    /// <summary>Of each <see cref="PerWorld{T}"/>, at its place.</summary>
    private IDisposable?[] values = [];

    /// <summary>Replaced when one is added, which may happen while they are called.</summary>
    private WorldModule[] modules = [];

    public World(WorldOptions? options = null)
    {
        current = this;
        Options = options ?? new WorldOptions();
        Clock = new Clock(Options.ClockStart);
        Routines = new RoutineRunner(this);
        Calls = new CallLater(this);
        Streams = new FrameStreams();
        SceneForNewObjects = Nowhere;
        Content = new Content(this, Options.ContentFolders);
        Preferences = new Preferences(Options.DataFolder is null ? null : System.IO.Path.Combine(Options.DataFolder, "preferences.json"));
        loader = new SceneLoader(this);
    }

    /// <summary>The world of this thread.</summary>
    public static World Current => current ?? throw new InvalidOperationException("No world lives on this thread.");

    public static bool HasCurrent => current is not null;

    public WorldOptions Options { get; }

    public Clock Clock { get; }

    public Content Content { get; }

    public Preferences Preferences { get; }

    /// <summary>Per-frame streams: every frame, late frame, fixed step and frame end.</summary>
    public FrameStreams Streams { get; }

    public RoutineRunner Routines { get; }

    /// <summary>Loaded scenes; the first is the active one.</summary>
    public IReadOnlyList<Scene> Scenes => SceneList;

    /// <summary>The scene that was there first. Has an empty name before any was loaded.</summary>
    public Scene ActiveScene => SceneList.Count > 0 ? SceneList[0] : Nowhere;

    /// <summary>The keyboard belongs to the game's window.</summary>
    public bool HasFocus { get; private set; } = true;

    /// <summary>The host's loop ends when this is set.</summary>
    public bool IsQuitting { get; private set; }

    /// <summary>The program's exit code; 0 when all went well.</summary>
    public int ExitCode { get; private set; }

    /// <summary>Whether a minimised window may let the world rest.</summary>
    internal bool MayRest => Array.TrueForAll(modules, static module => !module.KeepsAwake);

    internal List<Scene> SceneList { get; } = [];

    /// <summary>Holds what is made before there is a scene; the first one takes it over.</summary>
    internal Scene Nowhere { get; } = new("", -1);

    internal Scene SceneForNewObjects { get; set; }

    internal Lifecycle Lifecycle { get; } = new();

    internal CallLater Calls { get; }

    /// <summary>The module of this class, made when first asked for.</summary>
    public T Module<T>() where T : WorldModule, new() =>
        modulesByType.TryGetValue(typeof(T), out var known) ? (T)known : (T)Add(new T { World = this });

    /// <summary>Loads a scene in place of all others. It is there from the next frame on, unless it is held back.</summary>
    public SceneLoading LoadScene(string name) => loader.Load(name, isAdditive: false);

    public SceneLoading LoadScene(int index) => LoadScene(Content.SceneNames[index]);

    /// <summary>Loads a scene beside the others, as soon as its files are read.</summary>
    public SceneLoading AddScene(string name) => loader.Load(name, isAdditive: true);

    public SceneLoading AddScene(int index) => AddScene(Content.SceneNames[index]);

    /// <summary>Ends a scene with all its objects. When it was the active one, the next takes its place.</summary>
    public void UnloadScene(Scene scene) => loader.Unload(scene);

    /// <summary>Keeps an object across scene loads. Asked of a child, its root is kept with all below it.</summary>
    public void Keep(SceneObject thing)
    {
        var root = thing.Transform.Root.Owner;
        if (root.RootedIn is not { } scene || scene == kept)
            return;
        scene.Remove(root);
        kept.Add(root);
    }

    /// <summary>The first object of exactly this name in all scenes, kept objects included; inactive ones are passed over.</summary>
    public SceneObject? Find(string name) => FirstObject(o => o.Name == name);

    public List<SceneObject> FindAllByTag(string tag)
    {
        var found = new List<SceneObject>();
        foreach (var root in AllRoots())
            Collect(root);
        return found;

        void Collect(SceneObject at)
        {
            if (!at.IsActive)
                return;
            if (at.Tag == tag)
                found.Add(at);
            foreach (var child in at.Transform.ChildList)
                Collect(child.Owner);
        }
    }

    /// <summary>The first component of this class or interface in all scenes, kept objects included.</summary>
    public T? Find<T>(bool evenInactive = false) where T : class
    {
        foreach (var root in AllRoots())
            if (root.GetInChildren<T>(evenInactive) is { } match)
                return match;
        return null;
    }

    public List<T> FindAll<T>(bool evenInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in AllRoots())
            root.GetAllInChildren(found, evenInactive);
        return found;
    }

    /// <summary>Runs a routine that belongs to no component: it ends by itself, by its handle, or with the world.</summary>
    public Routine StartRoutine(IEnumerator steps, FrameStage stage = FrameStage.Frame) => Routines.Start(steps, null, null, stage);

    /// <summary>Asks the host to end the program after this frame.</summary>
    /// <param name="exitCode">Anything but 0 tells of a failure.</param>
    public void Quit(int exitCode = 0) => (IsQuitting, ExitCode) = (true, exitCode);

    /// <summary>One frame, this many real seconds after the last one.</summary>
    /// <param name="seconds">Real ones.</param>
    /// <param name="isSeen">False leaves out the picture.</param>
    public void Step(float seconds, bool isSeen = true)
    {
        current = this;
        var steps = Clock.Advance(seconds);

        loader.Step();
        foreach (var module in modules) Guard(module, static m => m.OnReceive());

        for (var i = 0; i < steps; i++)
        {
            Clock.BeginFixedStep();
            Lifecycle.RunFixedFrames();
            foreach (var module in modules) Guard(module, static m => m.OnFixedStep());
            Streams.Run(FrameStage.FixedStep);
            Routines.Run(FrameStage.FixedStep);
            Clock.EndFixedStep();
        }

        Lifecycle.RunFirstFrames();
        Lifecycle.RunFrames();
        Streams.Run(FrameStage.Frame);
        Calls.Run();
        Routines.Run(FrameStage.Frame);
        foreach (var module in modules) Guard(module, static m => m.OnAnimate());

        Lifecycle.RunLateFrames();
        Streams.Run(FrameStage.LateFrame);
        Routines.Run(FrameStage.LateFrame);
        foreach (var module in modules) Guard(module, static m => m.OnLayout());
        if (isSeen && !Options.IsHeadless)
            foreach (var module in modules) Guard(module, static m => m.OnDraw());

        Streams.Run(FrameStage.FrameEnd);
        Routines.Run(FrameStage.FrameEnd);
        Lifecycle.DestroyDue(Clock.Now);
        Lifecycle.RunLastHooks();
        Preferences.SaveNowAndThen(Clock.RealNow);
    }

    /// <summary>The game rests or goes on, as its window was minimised or restored.</summary>
    public void TellPause(bool isPaused)
    {
        foreach (var component in FindAll<Component>())
            Guard(component, isPaused, static (c, value) => c.OnAppPause(value));
    }

    public void TellFocus(bool hasFocus)
    {
        HasFocus = hasFocus;
        if (!hasFocus)
            foreach (var module in modules) Guard(module, static m => m.OnFocusLost());
        foreach (var component in FindAll<Component>())
            Guard(component, hasFocus, static (c, value) => c.OnAppFocus(value));
    }

    /// <summary>Ends the game: all quit hooks, saving, then destruction, then the modules.</summary>
    public void Dispose()
    {
        if (isShutDown)
            return;
        isShutDown = true;
        IsQuitting = true;
        var before = current;
        current = this;
        foreach (var component in FindAll<Component>())
            Guard(component, true, static (c, _) => c.OnAppQuit());
        Preferences.Save();
        // Last hooks may make new objects, which end too; hooks that never stop doing so are left alone.
        for (var round = 0; round < 5 && AllRoots().Any(); round++)
        {
            foreach (var root in AllRoots().ToArray())
                root.Destroy();
            Lifecycle.RunLastHooks();
        }
        foreach (var value in values.ToArray())
            Guard(value, static v => v?.Dispose());
        for (var i = modules.Length - 1; i >= 0; i--)
            Guard(modules[i], static m => m.OnShutdown());
        Preferences.Save();
        current = before is { isShutDown: false } ? before : null;
    }

    internal static int NextPlace() => Interlocked.Increment(ref places) - 1;

    internal IDisposable? GetValue(int place) => place < values.Length ? values[place] : null;

    internal void SetValue(int place, IDisposable value)
    {
        if (place >= values.Length)
            Array.Resize(ref values, Math.Max(place + 1, places));
        values[place] = value;
    }

    private WorldModule Add(WorldModule module)
    {
        modulesByType.Add(module.GetType(), module);
        var at = Array.FindIndex(modules, m => m.Order > module.Order);
        if (at < 0)
            at = modules.Length;
        modules = [.. modules[..at], module, .. modules[at..]];
        module.OnAdded();
        return module;
    }

    private IEnumerable<SceneObject> AllRoots()
    {
        foreach (var scene in SceneList)
            foreach (var root in scene.RootList)
                yield return root;
        foreach (var root in kept.RootList)
            yield return root;
        foreach (var root in Nowhere.RootList)
            yield return root;
    }

    private SceneObject? FirstObject(Func<SceneObject, bool> matches)
    {
        foreach (var root in AllRoots())
            if (Search(root) is { } match)
                return match;
        return null;

        SceneObject? Search(SceneObject at)
        {
            if (!at.IsActive)
                return null;
            if (matches(at))
                return at;
            foreach (var child in at.Transform.ChildList)
                if (Search(child.Owner) is { } match)
                    return match;
            return null;
        }
    }

    private static void Guard<T>(T part, Action<T> hook)
    {
        try
        {
            hook(part);
        }
        catch (Exception error)
        {
            Log.Exception(error, part?.GetType().Name ?? "");
        }
    }

    private static void Guard<T>(Component component, T value, Action<Component, T> hook)
    {
        try
        {
            hook(component, value);
        }
        catch (Exception error)
        {
            Log.Exception(error, component);
        }
    }
}

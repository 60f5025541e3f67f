using System.Collections;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// The root of the running game: the service groups, what is injected, and the notification bus. Each world has one from
/// <see cref="Initialize"/> to its end.
/// </summary>
public sealed class App : Component, INotificationDispatcher
{
    private static readonly PerWorld<App?> current = new();
    private static readonly PerWorld<Injector> injector = new(static () => new Injector(GetInjectionBinding));
    private static readonly PerWorld<DeviceIdentity?> device = new();
    private static readonly PerWorld<bool> isReloaded = new();

    private Routine? initializing;
    private readonly Dictionary<Type, object> _injectionMap = [];
    private readonly NotificationDispatcher _notificationDispatcher = new();
    private readonly List<ISubsystem> _subsystems = [];
    private IGameStart _start = null!;
    private IReadOnlyList<ISettings> _settings = [];
    private bool _boots;

    public static App Instance => current.Value ?? throw new InvalidOperationException("App.Initialize has not run.");

    public static bool HasInstance => World.HasCurrent && current.Value.Exists();

    /// <summary>All services run.</summary>
    public static bool IsRunning => HasInstance && Instance.initializing is { IsRunning: false, HasFailed: false };

    public static Injector Injector => injector.Value;

    /// <summary>
    /// Identifies the player to servers and to the player's own files. Null when it can't be read or kept; the game then doesn't start, since with a
    /// new one it would be another player's.
    /// </summary>
    public static ref DeviceIdentity? Device => ref device.Value;

    /// <summary>Ties the player's files to this device: never shown, sent or logged.</summary>
    public static string DeviceId => Device?.Id ?? "";

    /// <summary>The game was started over without leaving the program; never cleared.</summary>
    public static ref bool IsReloaded => ref isReloaded.Value;

    /// <summary>The shared bus; null before the app exists.</summary>
    public static INotificationDispatcher? SharedNotificationDispatcher => current.Value;

    /// <summary>Runs once, before the first scene. Makes the app with all services and goes to scene 0.</summary>
    /// <param name="boots">False only brings up the services, for a scene that shows parts of the game alone.</param>
    public static void Initialize(bool boots = true)
    {
        var world = World.Current;
        world.Clock.MaxDelta = 100;
        Device = ReadDevice(world.Options.DataFolder);
        ObservableSystem.RegisterUnhandledExceptionHandler(static error => Engine.Log.Exception(error, "a stream"));

        var app = world.Content.Load<App>("App")?.Copy() ?? throw new InvalidOperationException("The content lacks the template of the app.");
        world.Keep(app.Owner);
        app._start = app.Get<IGameStart>() ?? throw new InvalidOperationException("The template of the app doesn't say what to start.");
        app._boots = boots;
        current.Value = app;
        if (boots && world.ActiveScene.Index != 0)
            world.LoadScene(0);

        app._start.AddSubsystems();
    }

    /// <summary>Brings up the services for a scene that was opened without the game. Does nothing inside it.</summary>
    public static void InitializeAlone()
    {
        if (HasInstance)
            return;
        World.Current.Content.Load<SceneObject>("Settings")?.Copy();
        Initialize(boots: false);
    }

    public static void AddSubsystem<T>() where T : Component, ISubsystem, new() => Instance._subsystems.Add(Instance.Owner.Add<T>());

    public static void Inject(object instance)
    {
        InjectFields(instance);
        InjectProperties(instance);
    }

    public static void InjectFields(object instance) => Injector.InjectFields(instance, shouldThrowException: true);

    public static void InjectProperties(object instance) => Injector.InjectProperties(instance, shouldThrowException: true);

    public static void Log(object message) => Engine.Log.Info($"{message}");

    public static void Log(string format, params object?[] args) => Engine.Log.Info(Format(format, args));

    public static void LogError(object message) => Engine.Log.Error($"{message}");

    public static void LogError(string format, params object?[] args) => Engine.Log.Error(Format(format, args));

    public static void LogWarning(object message) => Engine.Log.Warning($"{message}");

    public static void LogWarning(string format, params object?[] args) => Engine.Log.Warning(Format(format, args));

    /// <summary>A text without arguments stays as it is: it may hold braces of its own, such as JSON.</summary>
    internal static string Format(string format, object?[] args) => args.Length == 0 ? format : string.Format(format, args);

    public void Dispatch(NotificationType notificationType, NotificationParams? notificationParams = null) =>
        _notificationDispatcher.Dispatch(notificationType, notificationParams);

    public void Subscribe(NotificationType notificationType, NotificationHandler handler) => _notificationDispatcher.Subscribe(notificationType, handler);

    public void Unsubscribe(NotificationType notificationType, NotificationHandler handler) => _notificationDispatcher.Unsubscribe(notificationType, handler);

    protected override void OnFirstFrame() => initializing = StartRoutine(InitializeSystem());

    protected override void OnFrame()
    {
        if (initializing is not { HasFailed: true })
            return;
        initializing = null;
        LogError("The game can't start: its services did not come up.");
        World.Quit(exitCode: 1);
    }

    protected override void OnAppPause(bool isPaused) => StartRoutine(isPaused ? PauseSystem() : ResumeSystem());

    protected override void OnDestroy() => current.Value = null;

    private static DeviceIdentity? ReadDevice(string? folder)
    {
        try
        {
            return DeviceIdentity.Read(folder);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Engine.Log.Exception(error, "reading the device's id");
            return null;
        }
    }

    private static object? GetInjectionBinding(Type type) => current.Value?._injectionMap.GetValueOrDefault(type);

    /// <summary>Takes all groups together from state to state, then hands over to the boot loader.</summary>
    private IEnumerator InitializeSystem()
    {
        yield return null;
        yield return null;
        if (ExpansionContent.Downloader is { IsAvailable: true } && !ExpansionContent.IsThere && ExpansionContent.FetchMissing())
            yield return ExpansionContent.WaitUntilThere();
        yield return new VerifySubsystemStatus(SubsystemStatus.NotReady, _subsystems);

        _settings = _start.FindSettings();
        GenerateInjectionsMap();
        foreach (var subsystem in _subsystems)
            Inject(subsystem);
        foreach (var service in GetAllServices())
            Inject(service);

        foreach (var subsystem in _subsystems)
            subsystem.Initialize(this);
        yield return new VerifySubsystemStatus(SubsystemStatus.Ready, _subsystems);
        foreach (var subsystem in _subsystems)
            subsystem.StartSubsystem();
        yield return new VerifySubsystemStatus(SubsystemStatus.Started, _subsystems);
        foreach (var subsystem in _subsystems)
            subsystem.Run();
        yield return new VerifySubsystemStatus(SubsystemStatus.Running, _subsystems);

        if (_boots)
            _start.Boot();
    }

    private void GenerateInjectionsMap() => InjectionAliasesParser.AppendInjectionMap(
        [.. _subsystems, .. GetAllServices(), .. _settings], _injectionMap, useObjectsTypeAsDefault: true);

    private IEnumerable<IService> GetAllServices() => _subsystems.SelectMany(s => s.GetAllServices());

    private IEnumerator PauseSystem()
    {
        foreach (var subsystem in _subsystems)
            subsystem.Pause(true);
        yield break;
    }

    private IEnumerator ResumeSystem()
    {
        foreach (var subsystem in _subsystems)
            subsystem.Pause(false);
        yield break;
    }
}

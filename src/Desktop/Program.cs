using System.Reflection;
using System.Runtime.InteropServices;
using System.Text;
using Sixfold.Desktop;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using ClosedTerminal = Sixfold.Server.ClosedTerminal;

HostSystem.Current.PrepareSound();
var hasConsole = HostSystem.Current.ConnectConsole();
AppDomain.CurrentDomain.UnhandledException += (_, crash) =>
{
    var error = (Exception)crash.ExceptionObject;
    Log.Exception(error, "the program, which ends here");
    // A console hears it from the runtime.
    if (!hasConsole)
        Console.Error.WriteLine($"Sixfold came upon an error and has to end.\n\n{error}");
};
if (args is ["--help" or "-h"])
{
    Console.WriteLine(StartOptions.Usage);
    return 0;
}
if (StartOptions.Read(args) is not { } options)
{
    Console.Error.WriteLine(StartOptions.Usage);
    return 2;
}

// Content names classes of the game before any code of it ran.
Assembly.Load(typeof(App).Assembly.GetName());

FileStream? claim = null;
try
{
    // The databases in it have longer paths yet, of which SQLite takes 512 bytes.
    if (Encoding.UTF8.GetByteCount(options.DataFolder) > 450)
        throw new PathTooLongException("Its path is too long.");
    Directory.CreateDirectory(options.DataFolder);
    claim = new FileStream(Path.Combine(options.DataFolder, "in-use"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException)
{
    // Without a console the window is enough.
    if (hasConsole)
    {
        Console.Error.WriteLine($"""
            The folder {options.DataFolder} can't be used: {error.Message}
            If the game runs already, start a second player with a folder of his own: --data FOLDER
            """);
    }
    try
    {
        StartAlert.Show(options);
    }
    catch (InvalidOperationException)
    {
        // There is no screen, so the terminal has to do.
    }
    return 1;
}

using var claimed = claim;
using var terminal = options.IsDriven || !hasConsole ? null : LogWriter.ToTerminal();
using var file = LogWriter.ToFile(Path.Combine(options.DataFolder, "log.txt"));

// While the window opens, the server starts and the game's first scene is read. Any other has models, whose reader asks the window what draws.
using var server = options.Server is null && options.Scene is null ? new LocalServer(options.Port, Path.Combine(options.DataFolder, "server")) : null;
var world = new World(new WorldOptions { DataFolder = options.DataFolder, IsHeadless = false, LoadsInBackground = true });
if (options.Scene is null)
    world.LoadScene(0);

GameWindow window;
try
{
    window = new GameWindow(options.Window);
}
catch (InvalidOperationException error)
{
    Console.Error.WriteLine(error.Message);
    world.Dispose();
    return 1;
}

using (window)
using (world)
{
    window.ShowIcon(world.Content.Load<Sprite>("Textures/Ui/Logo")!);
    var display = world.Module<DisplayModule>();
    PlayerBackend.Address = options.Server ?? server?.Address ?? PlayerBackend.Address;
    if (options.IsForDevelopers)
        ApplicationSettings.Instance.BecomeDevelopers();
    if (options.Scene is { } scene)
    {
        world.LoadScene(scene);
    }
    else
    {
        display.HeedCard();
        App.Initialize();
        server?.Wait();
        PlayerBackend.IsDataNewer = server is { IsDataNewer: true };
    }
    if (options.Window.IsFullscreen)
        display.IsFullscreen = true;
    using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, Quit);
    using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Quit);
    using var closing = ClosedTerminal.Watch(() => world.Quit());
    GameSettings.is_offline_mode = options.IsOffline;
    if (options.MatchSeconds is { } seconds)
        GameSettings.Instance.GamePlayDuration = seconds;
    var shortcut = options.Match is { } map ? new MatchShortcut(world, map) : null;
    using var driver = options.IsDriven ? new Driver(world) : null;
    window.Run(world, () =>
    {
        if (window.FrameRate != display.FrameRate)
            window.FrameRate = display.FrameRate;
        window.IsFullscreen = display.IsFullscreen;
        shortcut?.Step();
        driver?.Step();
    });
    return world.ExitCode;

    // Saves and disconnects, as when the window is closed. A second signal ends the program at once.
    void Quit(PosixSignalContext signal)
    {
        signal.Cancel = !world.IsQuitting;
        world.Quit();
    }
}

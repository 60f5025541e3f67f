using System.Numerics;
using System.Reflection;
using Sixfold.Engine;
using Sixfold.Shot;

const float step = 1 / 60f;

if (ShotRequest.Parse(args) is not { } request)
{
    Console.Error.WriteLine(ShotRequest.Usage);
    return 2;
}
if (VirtualScreen.IsNeeded)
    return VirtualScreen.RunAgain(args, request.Width, request.Height);

// Content names classes of the game before any code of it ran.
Assembly.Load("Sixfold.Game");

using var log = Log.Listen(entry =>
{
    if (entry.Level != LogLevel.Info)
        Console.Error.WriteLine($"{entry.Level}: {entry.Text}");
});
// A file outside the content folders is found beside itself.
var folders = ContentFolder.FindAll().ToList();
var full = Path.GetFullPath(request.Path);
var path = Path.ChangeExtension(request.Path, null).Replace('\\', '/');
if (File.Exists(full))
{
    var home = folders.Find(f => full.StartsWith(f + Path.DirectorySeparatorChar, StringComparison.Ordinal));
    if (home is null)
        folders.Insert(0, home = FindContentAbove(full));
    path = Path.ChangeExtension(Path.GetRelativePath(home, full), null).Replace('\\', '/');
}

using var window = new GameWindow(new WindowOptions { Title = "shot", Width = request.Width, Height = request.Height, IsHidden = true });
using var world = new World(new WorldOptions { ContentFolders = folders, IsHeadless = false });
if (request.Weapons is not null)
{
    ViewStage.StartServices(world, () => window.Step(world, step));
    if (new WeaponSheet(world, () => window.Step(world, WeaponSheet.FrameSeconds), request).Draw() is not { } sheet)
        return 1;
    File.WriteAllBytes(request.Output, sheet);
    return 0;
}
try
{
    var template = world.Content.Load<SceneObject>(path);
    if (template is not null && ViewStage.IsNeededBy(template))
    {
        ViewStage.Show(template, world, () => window.Step(world, step));
    }
    else if (template is not null)
    {
        var copy = template.Copy();
        if (copy.Transform is RectTransform && copy.GetInChildren<Canvas>() is null)
            copy.Add<Canvas>();
    }
    else
    {
        ViewStage.StartServices(world, () => window.Step(world, step));
        world.LoadScene(path.StartsWith("Scenes/", StringComparison.Ordinal) ? path["Scenes/".Length..] : path);
        window.Step(world, step);
        if (world.Scenes.Count == 0)
            return 1;
    }
}
catch (Exception error) when (error is ContentException or ArgumentException)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}
if (world.Find<SceneLight>() is null)
    Studio.Light();
if (request.Plan > 0)
    Plan.Draw(request.Plan);
else if (request.Eye is { } eye)
    Studio.Stand(eye, request.Look ?? eye - Vector3.UnitZ);
for (var time = 0f; time < request.Time; time += step)
    window.Step(world, step);
var things = world.FindAll<Renderer>();
if (world.Module<CameraModule>().Main is null && things.Count > 0)
{
    var aspect = (float)request.Width / request.Height;
    if (world.Scenes.Count > 0)
        Studio.Overlook(things, request.Turn, aspect);
    else
        Studio.Frame(things.Aggregate(default(Bounds), (all, thing) => all.With(thing.Bounds)), request.Turn, aspect);
}

var isSaved = false;
world.StartRoutine(Save(), FrameStage.FrameEnd);
window.Step(world, step);
window.Step(world, step);
return isSaved ? 0 : 1;

System.Collections.IEnumerator Save()
{
    yield return null;
    File.WriteAllBytes(request.Output, world.Module<RenderModule>().TakePicture());
    isSaved = true;
}

static string FindContentAbove(string file)
{
    for (var at = Path.GetDirectoryName(file); at is not null; at = Path.GetDirectoryName(at))
        if (Path.GetFileName(at) == "content")
            return at;
    return Path.GetDirectoryName(file)!;
}

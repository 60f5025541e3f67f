using System.Reflection;
using System.Runtime.CompilerServices;

namespace Sixfold.Engine;

/// <summary>
/// Everything an editor would have made, found by its path below the content folders without ending. The same path gives
/// the same object each time, until it is unloaded.
/// </summary>
public sealed class Content
{
    private readonly World world;
    private readonly ContentIndex index;
    private readonly Dictionary<(string, Type), EngineObject?> loaded = [];
    private readonly ContentFiles files;
    private readonly HashSet<string> inProgress = [];
    private readonly Dictionary<SceneObject, List<Action>> unresolved = [];
    private List<string>? layers;

    internal Content(World world, IReadOnlyList<string> folders)
    {
        this.world = world;
        index = new ContentIndex(folders);
        files = new ContentFiles(index, world.Options.IsHeadless);
        SceneNames = index.Find("Scenes/Order", ".txt") is { } order
            ? [.. File.ReadAllLines(order.FullPath).Select(l => l.Trim()).Where(l => l.Length > 0)]
            : [];
    }

    /// <summary>Scenes by their index, as "Scenes/Order" lists them.</summary>
    public List<string> SceneNames { get; }

    /// <summary>
    /// The asset, template or component on a template's root at this path; null when there is none of this type. Both
    /// slashes serve. A file that is there but broken throws a <see cref="ContentException"/>.
    /// </summary>
    public T? Load<T>(string path) where T : EngineObject => (T?)Load(typeof(T), path);

    public EngineObject? Load(Type type, string path)
    {
        path = Normalise(path);
        if (type == typeof(SceneObject))
            return LoadTemplate(path);
        if (typeof(Component).IsAssignableFrom(type))
            return LoadTemplate(path)?.Get(type);
        if (loaded.TryGetValue((path, type), out var known) && known.Exists())
            return known;
        var asset = type.GetCustomAttribute<ReadByAttribute>() is { } readBy ? LoadFile(type, readBy, path) : LoadData(type, path);
        if (asset is not null)
            loaded[(path, type)] = asset;
        return asset;
    }

    /// <summary>Reads in the background; the asset is there in a later frame.</summary>
    public ContentLoading<T> LoadLater<T>(string path) where T : EngineObject
    {
        path = Normalise(path);
        return new ContentLoading<T>(this, path, ReadAhead(typeof(T), path));
    }

    /// <summary>Completes the loading so that code that waits for it goes on, even when the file is broken.</summary>
    internal T? FinishLoading<T>(string path, ReadingAhead ahead) where T : EngineObject
    {
        try
        {
            return Load<T>(path);
        }
        catch (ContentException error)
        {
            Log.Error(error.Message);
            return null;
        }
        finally
        {
            files.Forget(ahead.Seen);
        }
    }

    /// <summary>All of a type directly or deeper in a folder, by path.</summary>
    public List<T> LoadAll<T>(string folder) where T : EngineObject
    {
        var found = new List<T>();
        foreach (var path in index.PathsBelow(Normalise(folder)))
            if (Load<T>(path) is { } asset)
                found.Add(asset);
        return found;
    }

    /// <summary>Whether any file lies at the path, of whatever type.</summary>
    public bool Has(string path) => index.Has(Normalise(path));

    /// <summary>The file at a path with one of these endings, for readers of their own; null when there is none.</summary>
    public ContentFile? FindFile(string path, params ReadOnlySpan<string> endings) => index.Find(Normalise(path), endings);

    /// <summary>Every path in the content folders, sorted.</summary>
    public IReadOnlyList<string> AllPaths => index.PathsBelow("");

    /// <summary>A layer by its number or its name in "Layers"; null when there is none.</summary>
    public int? LayerOf(string name)
    {
        if (int.TryParse(name, out var number))
            return number is >= 0 and < 32 ? number : null;
        layers ??= index.Find("Layers", ".txt") is { } file ? File.ReadAllLines(file.FullPath).Select(l => l.Trim()).ToList() : [];
        var at = layers.IndexOf(name);
        return at < 0 ? null : at;
    }

    /// <summary>One bit for each named layer; unknown names are an error.</summary>
    public int LayerMask(params ReadOnlySpan<string> names)
    {
        var mask = 0;
        foreach (var name in names)
            mask |= 1 << (LayerOf(name) ?? throw new ArgumentException($"There is no layer \"{name}\".", nameof(names)));
        return mask;
    }

    /// <summary>Lets an asset go. The next load of its path reads it anew.</summary>
    public void Unload(Asset asset)
    {
        if (asset.IsDestroyed)
            return;
        asset.IsDestroyed = true;
        foreach (var key in loaded.Where(p => p.Value == asset).Select(p => p.Key).ToArray())
            loaded.Remove(key);
        // A model's template is made of it.
        if (asset is Model)
            loaded.Remove((asset.Path, typeof(SceneObject)));
        asset.Release();
    }

    /// <summary>
    /// Lets go of all templates, pictures, models and texts that nothing refers to any more; what is asked for again is read
    /// anew. Takes a moment, so its place is between two scenes.
    /// </summary>
    public void UnloadUnused()
    {
        files.ForgetDocuments();
        var held = HoldLoosely();
        GC.Collect();
        foreach (var (key, reference) in held)
            if (reference.Target is EngineObject { IsDestroyed: false } used)
                loaded[key] = used;
    }

    /// <summary>
    /// Data assets stay, as what the game wrote into them would be lost, and so do sounds and fonts, which the device and the
    /// texts know by what is inside them. A method of its own: nothing of it may stay on the stack while the collector looks.
    /// </summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    private List<((string, Type), WeakReference)> HoldLoosely()
    {
        var held = new List<((string, Type), WeakReference)>();
        foreach (var (key, thing) in loaded)
            if (thing is not (null or DataAsset or AudioClip or Font))
                held.Add((key, new WeakReference(thing)));
        foreach (var (key, _) in held)
            loaded.Remove(key);
        return held;
    }

    /// <summary>All of this kind that are in memory.</summary>
    internal IEnumerable<T> Loaded<T>() where T : EngineObject => loaded.Values.OfType<T>();

    /// <summary>The scene's name as its file has it; null when there is none.</summary>
    internal string? FindScene(string name) => index.Find("Scenes/" + name, ".xml")?.Path["Scenes/".Length..];

    internal ReadingAhead ReadSceneAhead(string name) => ReadAhead(typeof(SceneObject), "Scenes/" + name);

    /// <summary>The root objects of a scene, not yet alive.</summary>
    internal List<SceneObject> BuildScene(string name, ReadingAhead ahead)
    {
        try
        {
            return BuildScene(name);
        }
        finally
        {
            files.Forget(ahead.Seen);
        }
    }

    /// <summary>Forgets what was read for a scene that won't be entered.</summary>
    internal void Forget(ReadingAhead ahead) => files.Forget(ahead.Seen);

    private List<SceneObject> BuildScene(string name)
    {
        var file = index.Find("Scenes/" + name, ".xml") ?? throw new ContentException($"There is no scene \"{name}\".");
        var root = files.Document(file).Root!;
        if (root.Name.LocalName != "Scene")
            throw ContentException.At(file, root, $"a scene begins with <Scene>, not <{root.Name.LocalName}>.");
        return new ObjectReader(world, file).ReadScene(root);
    }

    /// <summary>
    /// Two templates may name each other, one of them as a part: that part is then copied before its original knows all its
    /// references. The step runs as soon as it does; at no time when it knows them already.
    /// </summary>
    internal void WhenResolved(SceneObject template, Action step)
    {
        if (unresolved.TryGetValue(template, out var waiting))
            waiting.Add(step);
    }

    private string Normalise(string path) => index.Normalise(path);

    private SceneObject? LoadTemplate(string path)
    {
        if (loaded.TryGetValue((path, typeof(SceneObject)), out var known) && known is not { IsDestroyed: true })
            return (SceneObject?)known;
        if (index.Find(path, ".xml") is not { } file)
        {
            // A model serves as a template of its parts.
            var parts = Load<Model>(path) is { } model ? ModelTemplate.Build(world, model) : null;
            loaded[(path, typeof(SceneObject))] = parts;
            return parts;
        }
        var root = files.Document(file).Root!;
        if (!ObjectReader.IsObject(root))
            return null;
        if (!inProgress.Add(path))
            throw ContentException.At(file, root, "this template uses itself.");
        try
        {
            var reader = new ObjectReader(world, file);
            var template = reader.ReadObject(root, null);
            loaded[(path, typeof(SceneObject))] = template;
            unresolved.Add(template, []);
            try
            {
                reader.Resolve();
            }
            catch
            {
                loaded.Remove((path, typeof(SceneObject)));
                unresolved.Remove(template);
                throw;
            }
            unresolved.Remove(template, out var waiting);
            foreach (var step in waiting!)
                step();
            return template;
        }
        finally
        {
            inProgress.Remove(path);
        }
    }

    private DataAsset? LoadData(Type type, string path)
    {
        if (index.Find(path, ".xml") is not { } file)
            return null;
        var root = files.Document(file).Root!;
        if (ObjectReader.IsObject(root) || root.Name.LocalName == "Scene")
            return null;
        var made = TypeNames.Find(root.Name.LocalName) ?? throw ContentException.At(file, root, $"there is no data asset class {root.Name.LocalName}.");
        if (!type.IsAssignableFrom(made))
            return null;
        if (made != type && loaded.TryGetValue((path, made), out var known) && known.Exists())
            return (DataAsset)known;
        var asset = (DataAsset)Activator.CreateInstance(made)!;
        (asset.Name, asset.Path) = (file.Name, path);
        loaded[(path, made)] = asset;
        try
        {
            var reader = new ObjectReader(world, file);
            reader.ReadMembers(root, asset, null);
            reader.Resolve();
            asset.OnLoaded();
        }
        catch (Exception error)
        {
            loaded.Remove((path, made));
            if (error is ContentException)
                throw;
            throw ContentException.At(file, root, $"{made.Name} can't be used: {error.Message}");
        }
        return asset;
    }

    private Asset? LoadFile(Type type, ReadByAttribute readBy, string path)
    {
        var reader = files.ReaderOf(readBy);
        if (index.Find(path, [.. reader.Endings]) is not { } file)
            return null;
        try
        {
            var asset = reader.Finish(files.Decode(reader, file, type), file);
            (asset.Name, asset.Path) = (file.Name, path);
            return asset;
        }
        catch (Exception error) when (error is not ContentException)
        {
            throw new ContentException($"{file.FullPath}: {error.Message}", error);
        }
    }

    /// <summary>What is loaded already is not read again.</summary>
    private ReadingAhead ReadAhead(Type type, string path)
    {
        HashSet<(string, Type)> seen = [.. loaded.Where(p => p.Value.Exists()).Select(p => p.Key)];
        return new ReadingAhead(world.Options.LoadsInBackground ? Task.Run(() => files.ReadAhead(type, path, seen)) : Task.CompletedTask, seen);
    }
}

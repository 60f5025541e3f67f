using System.Collections;
using System.Numerics;
using R3;
using Sixfold.Engine;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Core;

/// <summary>
/// Makes the objects that rooms ask for: characters and bots from pools of objects made ahead, all else from its template.
/// </summary>
public sealed class PhotonPool : DIBehaviour, IRoomObjectPool
{
    private const string Template = "Characters/PhotonPool";

    private static readonly PerWorld<PhotonPool?> instance = new();
    private static readonly PerWorld<bool> _is_paused = new();

    /// <summary>The game and its sound stand still while it rests.</summary>
    public bool usePauseOverride;

    /// <summary>An <see cref="IPoolSettings"/>.</summary>
    public DataAsset? game_settings;
    [Authored] private SimplePool[] pools = [];

    private readonly Dictionary<string, SceneObject> ResourceCache = [];
    private CompositeDisposable? update_stream;

    /// <summary>Fills the pools up and replaces worn objects. The first call makes the pool.</summary>
    public static void StaticReinitPool() => GetOrMake()?.ReinitPool();

    public static void StaticUseSimpleCharacters(bool use) => GetOrMake()?.UseSimpleCharacters(use);

    public static void PauseOverride(bool pause)
    {
        Log.Error(pause ? "Pause game while ad is shown." : "Resume game after ad is closed.");
        World.Current.Module<AudioModule>().Volume = pause ? 0 : 1;
        Time.Scale = pause ? 0 : 1;
        _is_paused.Value = pause;
    }

    public void ReinitPool()
    {
        foreach (var pool in pools)
            pool.Init(game_settings is IPoolSettings { IsUseSimpleCharacter: true });
        CreateCustomUpdates();
    }

    public void UseSimpleCharacters(bool use)
    {
        foreach (var pool in pools)
            pool.UseSimplefiedCharacter(use);
    }

    public void ClearPools()
    {
        foreach (var pool in pools)
            pool.ClearPool();
    }

    public void RefillPools()
    {
        foreach (var pool in pools)
            pool.FillPool(use_simple: false);
    }

    /// <summary>An inactive object; null when there is no such template, or it is none that rooms may share.</summary>
    public SceneObject? Instantiate(string prefab_id, Vector3 position, Quaternion rotation)
    {
        foreach (var pool in pools)
            if (pool.id == prefab_id)
                return pool.GetObject(position, rotation);

        if (!ResourceCache.TryGetValue(prefab_id, out var template))
        {
            // The name comes from another client, so only templates made for rooms are allowed.
            template = World.Content.Load<PhotonView>(prefab_id)?.Owner;
            if (template is null)
            {
                Log.Error($"DefaultPool failed to load \"{prefab_id}\" . Make sure it's in a \"Resources\" folder.");
                return null;
            }
            ResourceCache.Add(prefab_id, template);
        }
        return template.CopyInactive(position, rotation);
    }

    public void Destroy(SceneObject gameObject)
    {
        if (gameObject.Get<PoolableObjectAddon>() is not { } addon)
        {
            gameObject.Destroy();
            return;
        }
        foreach (var pool in pools)
        {
            if (pool.id != addon.PoolId)
                continue;
            pool.FreePooledObject(addon);
            return;
        }
    }

    IRoomObject? IRoomObjectPool.Take(string template, Vector3 position, Quaternion rotation) =>
        Instantiate(template, position, rotation)?.Get<PhotonView>();

    void IRoomObjectPool.Return(IRoomObject item)
    {
        if (((PhotonView)item).Exists())
            Destroy(((PhotonView)item).Owner);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Network.Client.Pool = this;
        World.Keep(Owner);
        StartRoutine(ReinitLater());
    }

    protected override void OnAppPause(bool isPaused)
    {
        if (!usePauseOverride || isPaused == _is_paused.Value)
            return;
        Log.Error(isPaused ? "App was paused." : "App was resumed.");
        PauseOverride(isPaused);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        update_stream?.Dispose();
        if (instance.Value == this)
            instance.Value = null;
        _is_paused.Value = false;
    }

    private static PhotonPool? GetOrMake() => instance.Value ??= World.Current.Content.Load<PhotonPool>(Template)?.Copy();

    private IEnumerator ReinitLater()
    {
        yield return Wait.Seconds(3);
        ReinitPool();
    }

    private void CreateCustomUpdates()
    {
        var streams = World.Streams;
        update_stream ??=
        [
            Observable.EveryUpdate(streams.Frame).Subscribe(_ => Push(static (pool, delta) => pool.PoolUpdate(delta))),
            Observable.EveryUpdate(streams.FixedStep).Subscribe(_ => Push(static (pool, delta) => pool.PoolFixedUpdate(delta))),
            Observable.EveryUpdate(streams.LateFrame).Subscribe(_ => Push(static (pool, delta) => pool.PoolLateUpdate(delta))),
        ];
    }

    /// <summary>Inside a fixed step the clock's delta is the length of that step.</summary>
    private void Push(Action<SimplePool, float> tick)
    {
        foreach (var pool in pools)
            tick(pool, World.Clock.Delta);
    }
}

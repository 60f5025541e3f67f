using System.Collections;
using System.Numerics;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>The waiting objects of one template. They are made ahead of need, one after the other, so that no match starts with a stall.</summary>
public sealed class SimplePool
{
    /// <summary>At each return to the lobby, worn objects are replaced by new ones.</summary>
    public bool destroy_dirty_object;

    /// <summary>After so many uses an object counts as worn.</summary>
    public int reuse_count;

    /// <summary>Content path of the template, and the name under which rooms ask for it.</summary>
    public string id = "";

    /// <summary>Content path of a lighter template; blank when there is none.</summary>
    public string simple_id = "";

    /// <summary>How many wait; 0 makes each when it is asked for.</summary>
    public int pool_count;

    /// <summary>Seconds of game time between two objects of a fill.</summary>
    private const float fill_time = 0.3f;

    private readonly List<PoolableObjectAddon> pool = [];
    private readonly Subject<float> pool_update_subject = new();
    private readonly Subject<float> pool_fixed_update_subject = new();
    private readonly Subject<float> pool_late_update_subject = new();
    private PoolableObjectAddon? poolable_object;
    private PoolableObjectAddon? simple_poolable_object;
    private Routine? fill;
    private float fill_current_time;
    private bool is_simpled;
    private bool inited;

    public void Init(bool use_simple_characters)
    {
        is_simpled = use_simple_characters;
        if (inited)
        {
            if (destroy_dirty_object)
                RemoveDirtyObjects();
            return;
        }
        inited = true;
        FillPool(use_simple_characters);
    }

    public void FillPool(bool use_simple)
    {
        if (pool_count <= 0 || TemplateFor(use_simple) is not { } template)
            return;
        fill?.Stop();
        fill = World.Current.StartRoutine(Fill(template), FrameStage.FixedStep);
    }

    public void RemoveDirtyObjects()
    {
        for (var i = pool.Count - 1; i >= 0; i--)
            if (pool[i].IsDirty && pool[i].Usage >= reuse_count)
                pool.PopAt(i).Owner.Destroy();
        FillPool(is_simpled);
    }

    /// <summary>Replaces all waiting objects by those of the other template. Objects in use stay as they are.</summary>
    public void UseSimplefiedCharacter(bool use)
    {
        is_simpled = use;
        foreach (var waiting in pool)
        {
            foreach (var part in PartsOf(waiting))
            {
                part.ResetFieldsMap();
                part.RemoveStream();
            }
        }
        ClearPool();
        FillPool(use);
    }

    public void ClearPool()
    {
        foreach (var waiting in pool)
            waiting.Owner.Destroy();
        pool.Clear();
    }

    /// <summary>Hands out the object that waited longest, inactive; null when the template is missing.</summary>
    public SceneObject? GetObject(Vector3 position, Quaternion rotation)
    {
        if (pool.Count == 0)
        {
            if (TemplateFor(simple: false) is not { } template)
                return null;
            Make(template);
        }
        var taken = pool.PopAt(0);
        taken.Transform.SetPlace(position, rotation);
        taken.IsCleaned = false;
        taken.IsDirty = true;
        taken.photon_view?.HoldCalls();
        taken.StartCheckNegativeYPos(pool_update_subject, position);
        World.Current.StartRoutine(LateStart(taken), FrameStage.FrameEnd);
        return taken.Owner;
    }

    public void FreePooledObject(PoolableObjectAddon obj)
    {
        if (obj.IsCleaned)
            return;
        obj.Owner.Name = $"Pooled[{id}]";
        obj.IsCleaned = true;
        obj.StopCheckNegativeYPos();
        obj.ClearPhotonView();
        foreach (var part in PartsOf(obj))
        {
            Guard(part, static p => p.PoolPrepareDispose());
            Guard(part, static p => p.PoolDispose());
            Guard(part, static p => p.ResetFieldsMap());
        }
        obj.Transform.Position = new Vector3(pool.Count * 5 + 5, 0, 0);
        obj.Owner.SetActive(false);
        pool.Add(obj);
    }

    public void PoolUpdate(float delta) => pool_update_subject.OnNext(delta);

    public void PoolFixedUpdate(float delta) => pool_fixed_update_subject.OnNext(delta);

    public void PoolLateUpdate(float delta) => pool_late_update_subject.OnNext(delta);

    private static List<IPoolableBehaviour> PartsOf(PoolableObjectAddon obj) => obj.Owner.GetAllInChildren<IPoolableBehaviour>(evenInactive: true);

    /// <summary>An error in one component must not stop the others, or the object would stay in the level.</summary>
    private static void Guard(IPoolableBehaviour part, Action<IPoolableBehaviour> step)
    {
        try
        {
            step(part);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{part}, returning to the pool");
        }
    }

    private IEnumerator Fill(PoolableObjectAddon template)
    {
        while (pool.Count < pool_count)
        {
            if (fill_current_time <= 0)
            {
                Make(template);
                fill_current_time = fill_time;
            }
            fill_current_time -= Time.FixedDelta;
            yield return null;
        }
    }

    private void Make(PoolableObjectAddon template)
    {
        var made = template.Copy();
        made.Owner.Name = $"Pooled[{id}]";
        made.Owner.SetActive(false);
        made.World.Keep(made.Owner);
        made.photon_view ??= made.Get<PhotonView>();
        made.Init(id);
        foreach (var part in PartsOf(made))
            part.CreateFieldsMap();
        pool.Add(made);
    }

    /// <summary>
    /// Brings the components to life at the second end of a frame. By then the room has given the object its id, activated it and told all
    /// listeners.
    /// </summary>
    private IEnumerator LateStart(PoolableObjectAddon taken)
    {
        var use = taken.Usage;
        yield return null;
        yield return null;
        // The object was returned meanwhile, and perhaps handed out again. That use has a start of its own.
        if (taken.IsCleaned || taken.IsDestroyed || taken.Usage != use)
            yield break;
        var parts = PartsOf(taken);
        foreach (var part in parts)
            part.PoolAwake();
        taken.photon_view?.AcceptOwnCalls();
        foreach (var part in parts)
            part.PoolStart();
        foreach (var part in parts)
            part.PoolObservablesPrepare(pool_update_subject, pool_fixed_update_subject, pool_late_update_subject);
        taken.photon_view?.AcceptCalls();
    }

    private PoolableObjectAddon? TemplateFor(bool simple)
    {
        if (simple && simple_id.Length > 0 && (simple_poolable_object ??= Load(simple_id)) is { } light)
            return light;
        return poolable_object ??= Load(id);
    }

    private static PoolableObjectAddon? Load(string path)
    {
        var template = World.Current.Content.Load<PoolableObjectAddon>(path);
        if (template is null)
            Log.Error($"The pool's template {path} is missing or can't be pooled.");
        return template;
    }
}

using System.Globalization;
using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Moves the parts below its object as a controller says. Parts are found by name: the bones of a body are named after
/// their role, so one controller serves every body.
/// </summary>
public sealed class Animator : Component, IAnimated
{
    /// <summary>The bone that carries the body.</summary>
    private const string RootBone = "Hips";

    private LayerPlayer[] layers = [];
    private float[] values = [];
    private Transform?[] parts = [];
    private PartPose[] rest = [];
    private PartPose[] pose = [];
    private int rootPart = -1;

    /// <summary>Replacing it begins in the start states.</summary>
    [Authored]
    public AnimatorController? Controller
    {
        get;
        set
        {
            field = value;
            layers = [];
            if (value is not null && State != LifeState.None)
                Rebind();
        }
    }

    /// <summary>
    /// The body it moves; null for everything below its own object. Setting another one, as for a costume, starts over with that body's
    /// parts.
    /// </summary>
    [Authored]
    public SceneObject? Avatar
    {
        get;
        set
        {
            field = value;
            if (State != LifeState.None)
                Rebind();
        }
    }

    [Authored]
    public float Speed { get; set; } = 1;

    /// <summary>Parameters that begin with other values than the controller's: "Hold = 2, Speed = 1.6".</summary>
    [Authored]
    public string StartValues { get; set; } = "";

    /// <summary>The walking of a clip moves the object instead of the body inside it.</summary>
    [Authored]
    public bool HasRootMotion { get; set; }

    /// <summary>A clip passed one of the moments its maker named: "Hit", "Throw", "AttachClip".</summary>
    public GameEvent<string> OnMark { get; } = new();

    public IReadOnlyList<AnimatorParameter> Parameters => Controller?.parameters ?? [];

    private Transform Body => Avatar.Exists() ? Avatar.Transform : Transform;

    /// <summary>Looks for the parts anew, after others were put below the object, and starts over.</summary>
    public void Rebind()
    {
        if (Controller is not { } controller)
            return;
        var isFirst = layers.Length == 0;
        var count = controller.Parts.Count;
        if (isFirst)
            SetStartValues(controller);
        // What moved stands as authored again, or its last pose would be taken for that.
        for (var i = 0; i < parts.Length; i++)
            if (parts[i].Exists())
                parts[i]!.SetLocal(rest[i].Position, rest[i].Rotation, rest[i].Scale);
        parts = new Transform?[count];
        for (var i = 0; i < count; i++)
            parts[i] = FindBelow(Body, controller.Parts[i]);
        rest = Array.ConvertAll(parts, p => p is null ? new PartPose(default, Quaternion.Identity, Vector3.One) : new PartPose(p.LocalPosition, p.LocalRotation, p.LocalScale));
        pose = [.. rest];
        rootPart = -1;
        for (var i = 0; i < count; i++)
            if (controller.Parts[i] == RootBone)
                rootPart = i;
        layers = [.. controller.layers.Select(l => new LayerPlayer(this, l, count))];
        foreach (var layer in layers)
        {
            var top = layer.Layer.mask.Length == 0 ? Body : FindBelow(Body, layer.Layer.mask);
            for (var i = 0; i < count; i++)
                layer.Mask[i] = parts[i] is { } part && top is not null && part.IsBelow(top) && layer.Layer.Moves(i);
        }
    }

    /// <summary>The object of a bone, such as "Head" or "RightHand"; null when this body has none.</summary>
    public Transform? Bone(string role) => FindBelow(Body, role);

    public float GetFloat(string name) => Find(name) is >= 0 and var at ? values[at] : 0;

    /// <summary>Names that the controller lacks are passed over: not every body knows every movement.</summary>
    public void SetFloat(string name, float value)
    {
        if (Find(name) is >= 0 and var at)
            values[at] = value;
    }

    /// <inheritdoc cref="SetFloat"/>
    public void SetInt(string name, int value) => SetFloat(name, value);

    public bool GetBool(string name) => GetFloat(name) != 0;

    /// <inheritdoc cref="SetFloat"/>
    public void SetBool(string name, bool value) => SetFloat(name, value ? 1 : 0);

    /// <inheritdoc cref="SetFloat"/>
    public void SetTrigger(string name) => SetFloat(name, 1);

    /// <summary>Goes into a state at once. False when the layer has none of this name.</summary>
    /// <param name="state">Its name.</param>
    /// <param name="layer">Counted from 0.</param>
    /// <param name="progress">Where to begin, from 0 to 1.</param>
    /// <param name="blend">Seconds in which one pose becomes the other.</param>
    public bool Play(string state, int layer = 0, float progress = 0, float blend = 0)
    {
        Prepare();
        if (layer < 0 || layer >= layers.Length || layers[layer].Layer.IndexOf(state) is not (>= 0 and var at))
            return false;
        layers[layer].Enter(at, blend, progress);
        return true;
    }

    /// <summary>Goes on at once by so many seconds.</summary>
    public void Advance(float seconds) => ((IAnimated)this).Animate(seconds);

    /// <summary>Empty when there is no such layer.</summary>
    public string CurrentState(int layer = 0)
    {
        Prepare();
        return layer < layers.Length ? layers[layer].State?.name ?? "" : "";
    }

    /// <summary>How often the current state has played: 0.5 is its middle, 1.5 that of the second time.</summary>
    public double StateProgress(int layer = 0)
    {
        Prepare();
        return layer < layers.Length ? layers[layer].Progress : 0;
    }

    void IAnimated.Animate(float seconds)
    {
        Prepare();
        if (layers.Length == 0)
            return;
        rest.CopyTo(pose.AsSpan());
        for (var l = 0; l < layers.Length; l++)
        {
            var layer = layers[l];
            layer.Step(seconds * Speed, values, rest, HasRootMotion && l == 0 ? rootPart : -1);
            // A mark may have replaced the controller.
            if (l >= layers.Length || layers[l] != layer)
                return;
            var weight = layer.Weight * layer.Presence;
            if (weight <= 0)
                continue;
            var own = layer.Pose;
            for (var i = 0; i < own.Length; i++)
                if (layer.Mask[i])
                    pose[i] = layer.Layer.adds ? pose[i].Add(own[i], rest[i], weight) : PartPose.Blend(pose[i], own[i], weight);
        }
        if (HasRootMotion && rootPart >= 0)
            MoveRoot(layers[0].RootStep);
        for (var i = 0; i < parts.Length; i++)
            parts[i]?.SetLocal(pose[i].Position, pose[i].Rotation, pose[i].Scale);
    }

    protected internal override void OnEnable()
    {
        Prepare();
        World.Module<AnimationModule>().Add(this);
    }

    protected internal override void OnDisable()
    {
        World.Module<AnimationModule>().Remove(this);
        // Whoever sees it again doesn't know how it stood.
        foreach (var layer in layers)
            layer.ForgetPose();
    }

    private static Transform? FindBelow(Transform at, string name)
    {
        foreach (var child in at.ChildList)
        {
            if (child.Owner.Name == name)
                return child;
            if (FindBelow(child, name) is { } found)
                return found;
        }
        return null;
    }

    private void Prepare()
    {
        if (layers.Length == 0)
            Rebind();
    }

    private void SetStartValues(AnimatorController controller)
    {
        values = [.. controller.parameters.Select(p => p.value)];
        foreach (var text in StartValues.Split(',', StringSplitOptions.RemoveEmptyEntries))
        {
            var (name, value) = text.Split('=', StringSplitOptions.TrimEntries) is [var left, var right] ? (left, right) : (text.Trim(), "1");
            if (!float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var number))
                throw new ContentException($"expected a number in \"{text}\".");
            values[controller.ParameterIndex(name)] = number;
        }
    }

    private void MoveRoot(Vector3 step)
    {
        pose[rootPart].Position = new Vector3(rest[rootPart].Position.X, pose[rootPart].Position.Y, rest[rootPart].Position.Z);
        Transform.Position += Vector3.Transform(step with { Y = 0 }, Transform.Rotation);
    }

    private int Find(string name)
    {
        Prepare();
        var parameters = Controller?.parameters;
        for (var i = 0; i < parameters?.Count; i++)
            if (parameters[i].name == name)
                return i;
        return -1;
    }
}

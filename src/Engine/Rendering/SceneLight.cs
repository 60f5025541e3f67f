using System.Numerics;

namespace Sixfold.Engine;

/// <summary>
/// Sun, sky and haze of a scene. The sun shines along its object's forward. Without one in the scene, the defaults hold: a
/// warm low sun under a cool sky.
/// </summary>
public sealed class SceneLight : Component
{
    public Color sunColor = new(1, 0.86f, 0.66f);

    public float sunStrength = 2.6f;

    /// <summary>How much of the sun a shadow takes, 0 to 1.</summary>
    public float shadowStrength = 1;

    /// <summary>How far from the camera shadows are drawn, in metres. Less makes them sharper.</summary>
    public float shadowDistance = 45;

    /// <summary>
    /// Where the player's options leave out moving shadows, those of still things are drawn once, so many metres around the light's object.
    /// </summary>
    public float stillShadowReach = 34;

    /// <summary>Straight up.</summary>
    public Color skyColor = new(0.42f, 0.6f, 0.86f);

    /// <summary>Around the horizon, and of far things.</summary>
    public Color horizonColor = new(0.86f, 0.83f, 0.8f);

    /// <summary>Light thrown back by the ground.</summary>
    public Color groundColor = new(0.5f, 0.43f, 0.37f);

    /// <summary>Strength of the light from above.</summary>
    public float skyStrength = 1.35f;

    public float groundStrength = 0.9f;

    /// <summary>Haze covers half of what is this many metres away; 0 means none.</summary>
    public float hazeDistance = 160;

    /// <summary>Metres before haze begins.</summary>
    public float hazeStart = 8;

    /// <summary>Height at which the haze is half as thick.</summary>
    public float hazeHeight = 40;

    /// <summary>Brightness of the whole picture.</summary>
    public float exposure = 0.8f;

    internal static SceneLight Default { get; } = new();

    internal static Vector3 DefaultDirection { get; } = Vector3.Normalize(new Vector3(0.55f, 0.62f, 0.45f));

    /// <summary>Towards the sun.</summary>
    internal Vector3 ToSun => this == Default ? DefaultDirection : -Transform.Forward;

    protected internal override void OnEnable() => World.Module<RenderModule>().Lights.Add(this);

    protected internal override void OnDisable() => World.Module<RenderModule>().Lights.Remove(this);
}

using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>Belongs on the gun in the player's own hands, with the places for its accessories.</summary>
public sealed class FirstPersonShootableWeaponProperties : ShootableWeaponProperties
{
    /// <summary>Metres. A dot covers less than a head at 25 metres.</summary>
    private const float ReticleSize = 0.0065f;

    public static readonly Color ReticleColor = new(1, 0.3f, 0.22f);

    /// <summary>Where the eye looks over the gun; null for one that isn't aimed by the eye.</summary>
    public SceneObject? SightLocation;

    /// <summary>What is laid on the target: it shows the reticle, or lies at the tip of an iron sight. Null for a gun without a sight.</summary>
    public SceneObject? ReticleLocation1;

    /// <summary>A second sight's.</summary>
    public SceneObject? ReticleLocation2;

    /// <summary>What lights up in the sights; null for nothing.</summary>
    public Texture? Reticle { get; private set; }

    /// <summary>A charm hangs here.</summary>
    public SceneObject? CharmLocation;

    /// <summary>Counters of kills stand here.</summary>
    public List<SceneObject> StatTrakLocations = [];

    /// <summary>What glows after kills, by its second material.</summary>
    public List<Renderer> FXRenderers = [];

    /// <summary>Lights a picture up in the sights; null takes it out.</summary>
    public void ShowReticle(Texture? picture)
    {
        Reticle = picture;
        FindPlaces();
        foreach (var place in (ReadOnlySpan<SceneObject?>)[ReticleLocation1, ReticleLocation2])
        {
            if (place is null)
                continue;
            var light = place.Get<WorldPicture>() ?? place.Add<WorldPicture>();
            (light.Texture, light.size, light.color, light.Enabled) = (picture, new Vector2(ReticleSize), ReticleColor, picture is not null);
        }
    }

    /// <summary>Looks for the places in the model. A gun that was never in hand yet has not done so by itself.</summary>
    internal void FindPlaces()
    {
        SightLocation ??= Owner.FindDeep("Sight");
        ReticleLocation1 ??= Owner.FindDeep("Reticle");
        CharmLocation ??= Owner.FindDeep("Charm");
        if (StatTrakLocations.Count == 0 && Owner.FindDeep("StatTrack") is { } counter)
            StatTrakLocations = [counter];
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        FindPlaces();
    }
}

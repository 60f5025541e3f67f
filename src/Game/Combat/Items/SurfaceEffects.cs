using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>What flies off and is heard where a bullet hits or a foot comes down, by what is hit.</summary>
public sealed class SurfaceEffects : DataAsset
{
    private const string AssetPath = "Settings/DataSets/SurfaceEffects";

    public List<SurfaceEffect> effects = [];

    private static SurfaceEffects Instance => DataSet.Load<SurfaceEffects>(AssetPath);

    /// <summary>Shows a hit on this client, except on the local player, whose view the effect would fill.</summary>
    public static void Show(in RayHit hit)
    {
        if (hit.Object.GetInParents<CharacterLocomotion>() is { FirstPersonPerspective: true })
            return;
        var surface = SurfaceIdentifier.Of(hit.Object);
        Show(surface, hit.Point, hit.Normal);
        // On a moving thing a hole would stay behind in the air.
        if (hit.Body is null && hit.Object.Layer == World.Current.Content.LayerOf("Map") && Find(surface) is { holeSize: > 0 } known)
            ManagerFX.Instance.bulletHoles?.Add(hit.Point, hit.Normal, known.holeSize * URandom.visual.Range(0.85f, 1.2f), URandom.visual.Range(0, 360));
    }

    public static void Show(SurfaceType surface, Vector3 point, Vector3 normal)
    {
        if (surface == SurfaceType.Flesh && !GameSettings.Instance.IsBloodEnabled)
            surface = SurfaceType.Armour;
        if (Find(surface) is not { } known)
            return;
        var effect = EffectSpawner.Play(known.template, point + normal * 0.01f, Angles.LookRotation(normal, Vector3.UnitY), 2);
        if (effect is not null)
            known.sound.Play(effect);
    }

    /// <summary>Of a foot on this kind of ground, on this client.</summary>
    public static void Step(SurfaceType ground, SceneObject foot, float volume) => Find(ground)?.step.Play(foot, volume);

    private static SurfaceEffect? Find(SurfaceType surface)
    {
        foreach (var effect in Instance.effects)
            if (effect.surface == surface)
                return effect;
        return null;
    }
}

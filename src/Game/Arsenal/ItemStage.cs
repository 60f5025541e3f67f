using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;

namespace Sixfold.Game.Arsenal;

/// <summary>
/// Puts one item on show below an <see cref="OrbitRotator"/>: as large as its place allows, and turning about its middle.
/// </summary>
/// <param name="container">Holds the item. Its parent carries the item's scale and hangs below the rotator.</param>
/// <param name="orbit">Null for a place that doesn't turn.</param>
/// <param name="size">Metres that the item may be wide and high.</param>
public sealed class ItemStage(Transform container, OrbitRotator? orbit, Vector2 size)
{
    private const float JumpHeight = 0.02f, JumpTime = 0.1f;

    /// <summary>Between the two weapons of a pair, up and towards the viewer.</summary>
    private static readonly Vector3 PairGap = new(0.06f, 0.15f, 0);

    private Transform Frame => container.Parent ?? container;

    public void Clear() => container.DestroyChildren();

    /// <param name="weapon">One without a model leaves the place empty.</param>
    /// <param name="skinId">Its paint; -1 for the player's own choice.</param>
    /// <returns>The paint that it wears; null for the model's own.</returns>
    public WeaponSkinRecord? ShowWeapon(WeaponRecord weapon, int skinId)
    {
        Clear();
        var skin = DBManager.weaponSkinsTable.GetRecordById<WeaponSkinRecord>(
            skinId == -1 && UserDBManager.WasInited ? UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id)?.skinId ?? 0 : skinId);
        var template = ResourceWrapper.GetItemByName(weapon.weaponPrefab);
        List<SceneObject> models = template?.Get<DualWeaponExtension>() is { FirstWeapon: { } first, SecondWeapon: { } second }
            ? [Place(first), Place(second)]
            : template?.Get<Item>()?.firstPersonObject is { } one ? [Place(one)] : [];
        foreach (var model in models)
            (model.Get<WeaponSkinSetup>() ?? model.Add<WeaponSkinSetup>()).InitWeaponSkin(skin?.skinId ?? 0);
        if (models is [var right, var left])
            (right.Transform.LocalPosition, left.Transform.LocalPosition) = (PairGap / 2, -PairGap / 2);
        if (models.Count == 0)
            return skin;
        Fit(models);
        if (models is [var single])
            Jump(single);
        return skin;
    }

    /// <summary>A charm, a mask: anything that is one template.</summary>
    public SceneObject ShowThing(SceneObject template)
    {
        Clear();
        var model = Place(template);
        // It hangs still, or it would swing with every turn.
        WeaponDecoration.Stiffen(model);
        Fit([model]);
        Jump(model);
        return model;
    }

    /// <param name="hands">A model of them.</param>
    /// <param name="skin">What they wear.</param>
    public void ShowGloves(SceneObject hands, SkinRecord skin)
    {
        var model = ShowThing(hands);
        if (ResourceWrapper.GetLobbyMaterial(skin.SkinClass, skin.skinPrefab) is { } material)
            foreach (var part in model.GetAllInChildren<MeshRenderer>())
                part.SetAllMaterials(material);
        AddEffect(model, skin);
    }

    /// <summary>Some clothes have an effect about them.</summary>
    public static void AddEffect(SceneObject? model, SkinRecord skin)
    {
        if (model is not null && skin.skinFX.Length > 0)
            World.Current.Content.Load<SceneObject>(skin.FXFullPath)?.Copy(model.Transform).MoveToLayer(model.Layer);
    }

    /// <summary>Tells with a little hop that something about it has changed.</summary>
    public static void Jump(SceneObject model)
    {
        Tween.Stop(model);
        var place = model.Transform.LocalPosition;
        Tween.Value(model, JumpHeight, 0, JumpTime, height => model.Transform.LocalPosition = place + new Vector3(0, height, 0));
    }

    private SceneObject Place(SceneObject template)
    {
        var model = template.Copy(container);
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        model.MoveToLayer(container.Owner.Layer);
        model.SetActive(true);
        (model.Get<ObjectSettings>() ?? model.Add<ObjectSettings>()).SetShaderForDefaultMaterials(QualityType.High, inLobby: true);
        return model;
    }

    private void Fit(List<SceneObject> models)
    {
        // Boxes are upright, so it is measured from the side from which it is shown first.
        var turn = orbit?.Transform.LocalRotation;
        orbit?.Transform.LocalRotation = orbit.StartRotation;
        Frame.LocalScale = Vector3.One;
        var options = models[0].GetInChildren<OrbitWeaponOptions>();
        var bounds = new Bounds();
        foreach (var model in models)
            // Also while nobody looks at the place.
            foreach (var part in model.GetAllInChildren<Renderer>(evenInactive: true))
                if (part.Owner.IsActive && part is not WorldPicture && options?.IgnoreRenderers.Contains(part) != true)
                    bounds = bounds.With(part.Bounds);
        if (bounds is { IsEmpty: false, Size: { X: > 0, Y: > 0 } })
        {
            container.LocalPosition = -container.ToLocal(bounds.Center);
            Frame.LocalScale = new Vector3(MathF.Min(size.Y / bounds.Size.Y, size.X / bounds.Size.X) * (options?.CustomSizing ?? 1));
        }
        if (turn is { } before)
            orbit!.Transform.LocalRotation = before;
    }
}

using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>A fighter on show, outside of matches. It wears what it is told, holds one weapon and carries two small ones.</summary>
public sealed class SkinnableCharacter : Component
{
    private static readonly Holder Hand = new("ItemRight", "ItemLeft", Vector3.Zero, Vector3.Zero);
    private static readonly Holder Thigh = new("RightUpperLeg", "LeftUpperLeg", new Vector3(0.09f, -0.1f, 0), new Vector3(-90, 0, 0));
    private static readonly Holder Belt = new("Hips", "Hips", new Vector3(-0.15f, 0.02f, 0.06f), new Vector3(-90, 0, 0));

    /// <summary>The body that wears the single clothes.</summary>
    [Authored] private CharacterSkinView? origin_view = null;

    private readonly Dictionary<Holder, (Weapon Kind, SceneObject Model, SceneObject? Second)> weapons = [];
    private CharacterSkinView? costume;
    private int costumeId;

    private CharacterSkinView? View => costume ?? origin_view;

    /// <param name="skinClass">Of the skin.</param>
    /// <param name="skinID">0 takes it off.</param>
    public void InitBySkinClass(SkinClass skinClass, int skinID) => origin_view?.Player?.SetSkin(skinClass, skinID);

    public void InitByDictionary(IReadOnlyDictionary<SkinClass, int> skins)
    {
        foreach (var (skinClass, id) in skins)
            InitBySkinClass(skinClass, id);
    }

    /// <summary>Something else each time, of all that the catalogue has.</summary>
    public void RandomGenerateCloth() => InitByDictionary(new[] { SkinClass.Tshirts, SkinClass.Pants, SkinClass.Glasses, SkinClass.Masks }
        .ToDictionary(static kind => kind, static kind => DBManager.skinTable.GetRandomSkinByClass(kind)?.id ?? 0));

    /// <summary>Replaces the whole body. An id that is no costume's takes off the one that is on.</summary>
    public void InitCostume(int id)
    {
        if (id == costumeId && costume is not null)
            return;
        RemoveCostume();
        if (DBManager.skinTable.GetRecordById<SkinRecord>(id) is not { SkinClass: SkinClass.Costumes } record
            || ResourceWrapper.GetLobbyCostume(record.skinPrefab) is not { } template)
            return;
        (costume, costumeId) = (template.Copy(Transform), id);
        costume.Owner.MoveToLayer(Owner.Layer);
        origin_view?.Owner.SetActive(false);
        HangWeapons();
    }

    /// <summary>Brings the single clothes back.</summary>
    public void RemoveCostume()
    {
        if (costume is null)
            return;
        var old = costume;
        costume = null;
        origin_view?.Owner.SetActive(true);
        HangWeapons();
        old.Owner.Destroy();
    }

    /// <summary>Shows a weapon where its class is carried. Grenades stay in the bag.</summary>
    /// <param name="weaponUpgradeId">Any level of the weapon; an unknown one changes nothing.</param>
    /// <param name="skinId">Its paint; 0 for its own.</param>
    /// <param name="charmId">0 for none.</param>
    /// <param name="isInHand">Also a pistol or a knife.</param>
    public void InitWeapon(int weaponUpgradeId, int skinId, int charmId = 0, bool isInHand = false)
    {
        if (DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(weaponUpgradeId)?.weaponRecord is not { } record)
            return;
        switch (record.WeaponClass)
        {
            case WeaponClass.Grenade:
                break;
            case WeaponClass.Pistol when !isInHand:
                Show(Thigh, new Weapon(record, skinId, charmId));
                break;
            case WeaponClass.Knife when !isInHand:
                Show(Belt, new Weapon(record, skinId, charmId));
                break;
            default:
                Show(Hand, new Weapon(record, skinId, charmId));
                break;
        }
    }

    /// <summary>Moves the body as one of its animation's states says.</summary>
    /// <param name="state">Its name.</param>
    /// <param name="blend">Seconds in which one pose becomes the other.</param>
    public void Play(string state, float blend)
    {
        if (View?.Animator is not { } body)
            return;
        // Trunk and legs have a state of this name each; layers without one go on as they are.
        for (var layer = 0; body.CurrentState(layer).Length > 0; layer++)
            body.Play(state, layer, blend: blend);
    }

    private void Show(Holder holder, Weapon weapon)
    {
        if (weapons.TryGetValue(holder, out var shown) && shown.Kind == weapon)
            return;
        // A weapon that is taken in hand is no longer carried at the side.
        foreach (var (other, (kind, _, _)) in weapons)
            if (other == holder || kind.Record == weapon.Record)
                PutAway(other);
        if (Make(weapon, holder) is { } model)
            weapons[holder] = (weapon, model, ResourceWrapper.GetItemByName(weapon.Record.weaponPrefab)?.Get<DualWeaponExtension>() is null ? null : Make(weapon, holder));
        HangWeapons();
    }

    private SceneObject? Make(Weapon weapon, Holder holder)
    {
        if (ItemTemplates.ModelOf(weapon.Record)?.Copy(Transform) is not { } model)
            return null;
        model.Add<WeaponSkinSetup>().InitWeaponSkin(weapon.Skin);
        model.Add<ObjectSettings>().SetShaderForDefaultMaterials(QualityType.High, inLobby: true);
        WeaponDecoration.HangCharm(model.FindDeep(WeaponDecoration.CharmPlace), weapon.Charm, isMoved: true);
        if (holder == Thigh)
            World.Content.Load<SceneObject>("Models/Items/Holster")?.Copy(model.Transform);
        return model;
    }

    private void PutAway(Holder holder)
    {
        if (!weapons.Remove(holder, out var shown))
            return;
        shown.Model.Destroy();
        shown.Second?.Destroy();
    }

    /// <summary>Onto the body that is shown now.</summary>
    private void HangWeapons()
    {
        if (View?.Animator is not { } body)
            return;
        foreach (var (holder, (_, model, second)) in weapons)
        {
            Hang(model, body.Bone(holder.Bone), holder.Position, holder.Turn);
            Hang(second, body.Bone(holder.OtherBone), holder.Position * new Vector3(-1, 1, 1), holder.Turn);
        }
        var item = weapons.TryGetValue(Hand, out var held) ? ResourceWrapper.GetItemByName(held.Kind.Record.weaponPrefab)?.Get<Item>() : null;
        body.SetInt("Hold", AnimatorMonitor.HoldOf(item));
        body.SetBool("AtEase", true);
    }

    private void Hang(SceneObject? model, Transform? bone, Vector3 position, Vector3 turn)
    {
        if (model is null || bone is null)
            return;
        model.Transform.SetParent(bone, keepWorldPlace: false);
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (position, Angles.ToRotation(turn));
        model.MoveToLayer(Owner.Layer);
    }

    /// <param name="Bone">What it hangs on.</param>
    /// <param name="OtherBone">What the second one of a pair hangs on.</param>
    /// <param name="Position">Metres from the bone's joint.</param>
    /// <param name="Turn">Degrees about x, y, z.</param>
    private sealed record Holder(string Bone, string OtherBone, Vector3 Position, Vector3 Turn);

    private readonly record struct Weapon(WeaponRecord Record, int Skin, int Charm);
}

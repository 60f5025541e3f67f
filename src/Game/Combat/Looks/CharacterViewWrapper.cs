using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>The body that a character shows. A costume replaces the whole body until the character returns to its pool.</summary>
public sealed class CharacterViewWrapper : DIPhotonPoolableBehaviour
{
    /// <summary>The body in single clothes.</summary>
    [Authored] private CharacterSkinView? default_skin = null;

    [Inject] private readonly GameSettings game_settings = null!;

    private CharacterSkinView? custom_skin;

    public CharacterSkinView? CurrentSkin => custom_skin ?? default_skin;

    /// <summary>Null in single clothes.</summary>
    public SkinRecord? Costume { get; private set; }

    /// <summary>Puts a costume on, unless one is on or the player wants simple characters.</summary>
    /// <param name="costumeId">The skin's id.</param>
    /// <param name="isOwn">The character is the local player's, who sees the costume even then.</param>
    public void CreateCostumeSkin(int costumeId, bool isOwn = false)
    {
        if ((game_settings.IsUseSimpleCharacter && !isOwn) || custom_skin is not null || default_skin is null)
            return;
        if (DBManager.skinTable.GetRecordById<SkinRecord>(costumeId) is not { SkinClass: SkinClass.Costumes } record)
        {
            Log.Error($"NullReferenceException: Skin is null by id {costumeId}");
            return;
        }
        if (ResourceWrapper.GetIngameCostume(record.skinPrefab) is not { } template)
            return;
        (custom_skin, Costume) = (template.Copy(Transform), record);
        default_skin.Player?.CoverArms(custom_skin.sleeves, custom_skin.gloves);
        DefineSkin(custom_skin, default_skin);
    }

    public override void PoolDispose()
    {
        if (custom_skin is not null && default_skin is not null)
        {
            DefineSkin(default_skin, custom_skin);
            custom_skin.Owner.Destroy();
        }
        (custom_skin, Costume) = (null, null);
        default_skin?.Player?.ClearView();
        base.PoolDispose();
    }

    /// <summary>Moves over to another body with all that the character does and holds.</summary>
    private void DefineSkin(CharacterSkinView view, CharacterSkinView old)
    {
        view.Owner.SetActive(true);
        if (Get<AnimatorMonitor>() is { } monitor && view.Animator is { } body)
            monitor.ChangeBody(body);
        Get<Inventory>()?.HangItemsAnew();
        old.Owner.SetActive(false);
        view.Player?.TakeOver(old.Player);
        WidenHead(view.helmet - old.helmet);
    }

    /// <summary>Shots meet a helmet, too, where it is seen. It stands on the shoulders, so it is higher than the head.</summary>
    private void WidenHead(float metres)
    {
        if (Get<Health>()?.Hitboxes.Find(static box => box._isHead)?.Collider is not SphereCollider head)
            return;
        head.Radius += metres;
        head.Get<BonePlace>()?.offset.Y += metres / 2;
    }
}

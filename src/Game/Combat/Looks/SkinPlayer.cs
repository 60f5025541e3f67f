using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>The body of a fighter in a match: its clothes, the colour of its team, and its shine while it is protected.</summary>
public sealed class SkinPlayer : Component
{
    [Authored] private List<CharacterSkin> _skin_data = [];

    /// <summary>Players have the first; bots have any of them.</summary>
    [Authored] private List<FighterHead> _heads = [];

    /// <summary>Part of the first-person arms, which are dressed like the player's body.</summary>
    [Authored] private MeshRenderer? _sleeves = null;

    /// <inheritdoc cref="_sleeves"/>
    [Authored] private MeshRenderer? glovesRenderer = null;

    /// <summary>Tells by clothes and light that the fighter is in the local player's team, or isn't.</summary>
    [Authored] private Finish? friend = null, foe = null;

    /// <summary>Covers the fighter while the protection after a respawn lasts.</summary>
    [Authored] private Material? _invincibleMaterial = null;

    /// <summary>How dark the ground is below the local player, as a share of that below others.</summary>
    private const float OwnShadow = 0.35f;

    /// <summary>Metres from the middle of a body within which the camera would see the inside of its clothes.</summary>
    private const float InsideBody = 0.4f;

    /// <summary>
    /// Metres that arms and gun reach. When a body this close beside or behind the camera is hidden, its arms and gun must be too, or they would
    /// float in the view.
    /// </summary>
    private const float Reach = 1;

    private readonly List<Renderer> renderers = [];
    private Health? health;
    private UserInfoTraker? traker;
    private SceneObject? character;

    /// <summary>Tell the side: on clothes, and on skin, hair, mask and the item in hand, whose own paint is to be seen from near.</summary>
    private Finish? clothing, others;

    private bool _is_invincible, surroundsEye;

    /// <summary>The body has the colour of its team.</summary>
    public bool SkinColorInited { get; private set; }

    /// <summary>The body is visible. The local player sees only the shadow of the own one.</summary>
    public bool IsTrdViewOn { get; private set; } = true;

    /// <param name="skinClass">Of the skin.</param>
    /// <param name="skinId">0 for none.</param>
    public void SetSkin(SkinClass skinClass, int skinId)
    {
        if (_skin_data.Find(slot => slot.skinClass == skinClass) is { } slot)
            Dress(slot, skinId);
    }

    /// <param name="number">Any; the same gives the same head on every client.</param>
    public void SetHead(int number)
    {
        if (_heads.Count == 0)
            return;
        var head = _heads[(int)((uint)number % _heads.Count)];
        foreach (var other in _heads)
            other.face?.Owner.SetActive(other.face == head.face);
        head.face?.SetMaterial("Skin", head.skin);
        head.face?.SetMaterial("Hair", head.hair);
    }

    /// <param name="isTeammate">Whether the fighter is in the local player's team.</param>
    public void SetColor(bool isTeammate)
    {
        (SkinColorInited, clothing) = (true, isTeammate ? friend : foe);
        others = clothing?.With("isClothing", 0);
        Refresh();
    }

    public void EnableTrdView() => ShowTrdView(true);

    public void DisableTrdView() => ShowTrdView(false);

    /// <summary>Puts plain clothes on, for the next fighter who gets this body.</summary>
    public void ClearView()
    {
        foreach (var slot in _skin_data)
            Dress(slot, 0);
        SetHead(0);
        (SkinColorInited, IsTrdViewOn, clothing, others) = (false, true, null, null);
        Refresh();
        Shine(false);
    }

    /// <summary>Shows itself as another body of the same fighter did.</summary>
    internal void TakeOver(SkinPlayer? before)
    {
        if (before is null)
            return;
        (SkinColorInited, IsTrdViewOn, clothing, others) = (before.SkinColorInited, before.IsTrdViewOn, before.clothing, before.others);
        Refresh();
        Shine(before._is_invincible);
    }

    /// <summary>Covers the player's own arms with something else than this body wears; null changes nothing.</summary>
    internal void CoverArms(Material? sleeves, Material? gloves)
    {
        if (sleeves is not null)
            _sleeves?.MainMaterial = sleeves;
        if (gloves is not null)
            glovesRenderer?.MainMaterial = gloves;
    }

    protected override void OnFirstFrame()
    {
        (health, traker) = (Owner.GetInParents<Health>(), Owner.GetInParents<UserInfoTraker>());
        character = health?.Owner;
        // Items that come into the hand later get the same light.
        if (character is not null)
            NamedEvents.Register(character, CharacterEvents.UpdateItemSet, OnItemsChanged);
    }

    protected override void OnDestroy()
    {
        if (character is not null)
            NamedEvents.Unregister(character, CharacterEvents.UpdateItemSet, OnItemsChanged);
    }

    protected override void OnFrame()
    {
        if (!SkinColorInited && GameModeManager.CurrentGameMode?.GetOwnerPlayer() is { } player && traker?.PlayerGameInfo is { } own)
            SetColor(own.team == player.team);
        if (health is not null && (health.IsTimerInvincible && health.Get<FallenBody>() is not { IsLying: true }) != _is_invincible)
            Shine(!_is_invincible);
        if (SurroundsEye() == surroundsEye)
            return;
        surroundsEye = !surroundsEye;
        Refresh();
    }

    /// <summary>Whether the camera is inside this body, as when two fighters squeeze past each other.</summary>
    private bool SurroundsEye()
    {
        if (!IsTrdViewOn || health?.IsAlive() != true || Camera.Main is not { } camera)
            return false;
        var apart = camera.Transform.Position - Transform.Position;
        if (apart.Y is not (> 0 and < 2))
            return false;
        apart.Y = 0;
        // Ignore the pitch: when looking down at the feet of an enemy in front, the enemy must stay visible.
        var ahead = Vector3.Cross(Vector3.UnitY, camera.Transform.Right);
        var isBeside = Vector3.Dot(apart, ahead) > -InsideBody / 2;
        return apart.Length() < (isBeside ? Reach : InsideBody);
    }

    private void Dress(CharacterSkin slot, int skinId)
    {
        slot.Init(skinId);
        var onArms = slot.skinClass switch
        {
            SkinClass.Tshirts => _sleeves,
            SkinClass.Gloves => glovesRenderer,
            _ => null,
        };
        if (slot.meshes.Length > 0)
            onArms?.MainMaterial = slot.meshes[0].MainMaterial;
    }

    private void ShowTrdView(bool isOn)
    {
        IsTrdViewOn = isOn;
        Refresh();
    }

    private void OnItemsChanged(int category, int set) => Refresh();

    private void Refresh()
    {
        Owner.GetAllInChildren(renderers, evenInactive: true);
        foreach (var renderer in renderers)
        {
            renderer.finish = IsClothing(renderer) ? clothing : others;
            if (renderer is GroundShadow shadow)
                shadow.Strength = IsTrdViewOn ? 1 : OwnShadow;
            else
                renderer.isOnlyShadow = !IsTrdViewOn || surroundsEye;
        }
        renderers.Clear();
    }

    private bool IsClothing(Renderer part)
    {
        // Without a lambda, which would be made anew for each part.
        foreach (var head in _heads)
            if (head.face == part)
                return false;
        foreach (var slot in _skin_data)
            if (slot.skinClass is SkinClass.Masks or SkinClass.Glasses && Array.IndexOf(slot.meshes, part) >= 0)
                return false;
        return part.Owner.GetInParents<ItemSlot>() is null;
    }

    private void Shine(bool isOn)
    {
        _is_invincible = isOn;
        Owner.GetAllInChildren(renderers, evenInactive: true);
        foreach (var renderer in renderers)
            if (renderer is MeshRenderer mesh)
                mesh.Coats = isOn && _invincibleMaterial is not null ? [_invincibleMaterial] : [];
        renderers.Clear();
    }
}

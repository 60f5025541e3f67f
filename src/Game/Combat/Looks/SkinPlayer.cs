using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>The body of a fighter in a match: what it wears, whose side it is on, and the shine of who can't be hurt yet.</summary>
public sealed class SkinPlayer : PoolableBehaviour
{
    [Authored] private List<CharacterSkin> _skin_data = [];

    /// <summary>The first is everybody's own; bots have any of them.</summary>
    [Authored] private List<FighterHead> _heads = [];

    /// <summary>They have the colour of the face.</summary>
    [Authored] private MeshRenderer? _hands = null;

    /// <summary>On the player's own arms, which are dressed like his body.</summary>
    [Authored] private MeshRenderer? _sleeves = null;

    /// <inheritdoc cref="_sleeves"/>
    [Authored] private MeshRenderer? glovesRenderer = null;

    /// <summary>Light around the edges of the local player's team.</summary>
    [Authored] private Color _teamate = new(0.25f, 0.62f, 1, 0.4f);

    [Authored] private Color _enemyTeam = new(1, 0.16f, 0.1f, 0.45f);

    /// <summary>Lies over him during the first moment of a life.</summary>
    [Authored] private Material? _invincibleMaterial = null;

    private readonly Dictionary<SkinClass, int> worn = [];
    private readonly List<Renderer> renderers = [];
    private Health? health;
    private UserInfoTraker? traker;
    private bool _is_invincible;

    public int MaskRecordID => worn.GetValueOrDefault(SkinClass.Masks);

    public int GlovesRecordID => worn.GetValueOrDefault(SkinClass.Gloves);

    public int GlassesRecordID => worn.GetValueOrDefault(SkinClass.Glasses);

    public int PantsRecordID => worn.GetValueOrDefault(SkinClass.Pants);

    public int TshirtRecordID => worn.GetValueOrDefault(SkinClass.Tshirts);

    /// <summary>It shows whose side it is on.</summary>
    public bool SkinColorInited { get; private set; }

    /// <param name="skinClass">Of the skin.</param>
    /// <param name="skinId">0 for none.</param>
    public void SetSkin(SkinClass skinClass, int skinId)
    {
        worn[skinClass] = skinId;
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
        _hands?.SetMaterial("Skin", head.skin);
    }

    /// <param name="isTeammate">Of the player at this client.</param>
    public void SetColor(bool isTeammate)
    {
        SkinColorInited = true;
        Light(isTeammate ? _teamate : _enemyTeam);
    }

    public override void PoolStart()
    {
        base.PoolStart();
        (health, traker) = (Owner.GetInParents<Health>(), Owner.GetInParents<UserInfoTraker>());
    }

    public override void PoolDispose()
    {
        foreach (var slot in _skin_data)
            Dress(slot, 0);
        worn.Clear();
        SetHead(0);
        SkinColorInited = false;
        Light(Color.Clear);
        Shine(false);
        base.PoolDispose();
    }

    protected override void PoolUpdate()
    {
        if (!SkinColorInited && GameModeManager.CurrentGameMode?.GetOwnerPlayer() is { } player && traker?.PlayerGameInfo is { } own)
            SetColor(own.team == player.team);
        if (health is not null && health.IsTimerInvincible != _is_invincible)
            Shine(!_is_invincible);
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

    private void Light(Color rim)
    {
        Owner.GetAllInChildren(renderers, evenInactive: true);
        foreach (var renderer in renderers)
            renderer.rim = rim;
        renderers.Clear();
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

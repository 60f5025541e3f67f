using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// What a player sees of his own death: his body falls, the view backs away from it, then follows whoever defeated him. It ends with
/// the next life or the match.
/// </summary>
public sealed class LocalPlayerDeathObject : DIBehaviour
{
    /// <summary>From somebody's feet to where the view looks at him, in life and as he lies there.</summary>
    private static readonly Vector3 HeadHeight = new(0, 1.7f, 0), FallenHeight = new(0, 0.5f, 0);

    /// <summary>Metres from the killer to the view.</summary>
    private const float KillerDistance = 2.7f;

    /// <summary>So far below his head the view looks, for each metre between them: he stands above what the death screen tells.</summary>
    private const float Lowered = 0.37f;

    /// <summary>Metres from the view to the player's own head.</summary>
    private const float NearestHead = 1.6f;

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    /// <summary>The body of whoever wears no costume.</summary>
    [Authored] private Animator? _animator = null;

    /// <summary>So far the view backs away, to there if nothing is in its way.</summary>
    [Authored] private SceneObject? _backPos = null;

    /// <summary>Seconds.</summary>
    [Authored] private float _reverseTime = 1;

    /// <summary>How closely the view follows the killer, a second.</summary>
    [Authored] private float _forwardSpeed = 8;

    /// <summary>Seconds until the death is announced.</summary>
    [Authored] private float _lookAtTargetTime = 3;

    /// <summary>Of the player's own body, which his client shows only by its shadow.</summary>
    private readonly List<Renderer> ownShadow = [];

    private Transform? _camera;
    private SceneObject? killer;
    private Animator? fallen;

    /// <summary>That of the fallen body.</summary>
    private Transform? head;

    /// <summary>Null while nobody has looked yet.</summary>
    private bool? isBodyHidden;

    private PlayerDeathParams? _deathParams;
    private bool _lookTarget;
    private Vector3 _camPos, _camRot;

    /// <summary>Where the killer stands and looks. Once he has fallen or left, it stays: his next life begins elsewhere.</summary>
    private Vector3 killerPlace, killerAhead;

    private bool isAlone, isKillerLying, hasKillerFallen;

    private Viewpoint? viewOfKiller;

    /// <param name="player">Who died.</param>
    /// <param name="killer">Null when nobody else had a hand in it.</param>
    /// <param name="isHeadShot">Whether it was one.</param>
    /// <param name="idWeaponUpgrade">What did it; 0 for no weapon.</param>
    public void StartDeath(SceneObject player, SceneObject? killer, bool isHeadShot, int idWeaponUpgrade)
    {
        _deathParams = PlayerDeathParams.Get(player, killer, idWeaponUpgrade);
        this.killer = killer;
        _lookTarget = false;
        _camera = player.Get<CharacterLocomotion>()?.Camera?.Transform;
        (isAlone, hasKillerFallen) = (killer is null, false);
        viewOfKiller = new Viewpoint(KillerDistance, Walls);
        if (killer is not null)
        {
            (killerPlace, killerAhead) = (killer.Transform.Position, killer.Transform.Forward);
            Face(killerPlace);
        }
        if (_camera is null)
            return;
        fallen = BodyOf(player);
        _animator?.Owner.SetActive(fallen == _animator);
        // He falls as the others see it, whichever way the view looks.
        fallen?.Transform.Rotation = player.Transform.Rotation;
        if (fallen is not null)
            Fall.Begin(fallen, Transform.Position, player.Get<AnimatorMonitor>()?.FallsBack(Vector3.Zero, killer) is true);
        (head, isBodyHidden) = (fallen?.Owner.FindDeep("Head")?.Transform, null);
        HideOwnShadow(player);
        StartRoutine(BackAway(_camera));
    }

    private Animator? BodyOf(SceneObject player)
    {
        if (player.Get<CharacterViewWrapper>()?.Costume is { } costume && ResourceWrapper.GetLobbyCostume(costume.skinPrefab) is { } template)
            return template.Copy(Transform).Animator;
        if (_animator is not null && player.Get<AnimatorMonitor>()?.body is { } worn)
            Dress(_animator.Owner, worn.Owner);
        return _animator;
    }

    /// <summary>The body that falls wears what he wore.</summary>
    private static void Dress(SceneObject body, SceneObject worn)
    {
        foreach (var part in body.GetAllInChildren<MeshRenderer>(evenInactive: true))
        {
            if (worn.FindDeep(part.Owner.Name)?.Get<MeshRenderer>() is not { } twin)
                continue;
            part.Owner.SetActive(twin.Owner.IsActive);
            (part.Part, part.Materials) = (twin.Part, twin.Materials);
        }
    }

    /// <summary>From now on the body that falls throws one.</summary>
    private void HideOwnShadow(SceneObject player)
    {
        foreach (var part in player.Get<AnimatorMonitor>()?.body?.Owner.GetAllInChildren<Renderer>() ?? [])
        {
            if (!part.Enabled)
                continue;
            part.Enabled = false;
            ownShadow.Add(part);
        }
    }

    private void ShowOwnShadow()
    {
        foreach (var part in ownShadow)
            if (part.Exists())
                part.Enabled = true;
        ownShadow.Clear();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerRespawn, OnPlayerRespawn);
    }

    protected override void OnDestroy()
    {
        ShowOwnShadow();
        base.OnDestroy();
    }

    protected override void OnLateFrame()
    {
        if (GameModeManager.CurrentGameMode is { CurrentGameState: GameState.Finish })
        {
            Owner.Destroy();
            return;
        }
        if (!_lookTarget || _camera is null || isAlone)
            return;
        FollowKiller();
        var place = viewOfKiller!.Find(killerPlace, killerAhead, killerPlace);
        var seen = Seen - new Vector3(0, Lowered * Vector3.Distance(place, killerPlace + HeadHeight), 0);
        var isFree = viewOfKiller.IsFree(_camPos, place);
        _camPos = isFree ? Vector3.Lerp(_camPos, place, Math.Min(1, Time.Delta * _forwardSpeed)) : place;
        _camRot = isFree ? Vector3.Lerp(_camRot, seen, Math.Min(1, Time.Delta * _forwardSpeed * 0.5f)) : seen;
        Show(_camera, _camPos, _camRot);
        ShowBodyFrom(_camPos);
    }

    /// <summary>Null from when he has left: his body waits in the pool, and comes back as somebody else.</summary>
    private SceneObject? FindKiller() => killer = killer is { IsDestroyed: false, IsActiveInHierarchy: true } ? killer : null;

    private int Walls => World.Content.LayerMask("Default", "Map", "Props");

    private Vector3 Seen => killerPlace + (isKillerLying ? FallenHeight : HeadHeight);

    private void FollowKiller()
    {
        var health = FindKiller()?.Get<Health>();
        isKillerLying = health?.IsAlive() is false;
        // Until his death is declared he may get up again.
        hasKillerFallen |= health?.TimeSinceDeath is not null;
        if (!hasKillerFallen && killer is not null)
            (killerPlace, killerAhead) = (killer.Transform.Position, killer.Transform.Forward);
    }

    private void Face(Vector3 point)
    {
        var way = point - Transform.Position;
        way.Y = 0;
        if (way.LengthSquared() > 0.01f)
            Transform.Rotation = Angles.LookRotation(way, Vector3.UnitY);
    }

    private IEnumerator BackAway(Transform camera)
    {
        var start = camera.Position;
        var back = _backPos is null ? 0 : Vector3.Distance(_backPos.Transform.Position with { Y = 0 }, Transform.Position with { Y = 0 });
        var way = new Viewpoint(back, Walls).Find(Transform.Position, Transform.Forward, isAlone ? Transform.Position : Seen) - start;
        for (var t = 0f; t < _reverseTime; t += Time.Delta)
        {
            FollowKiller();
            Show(camera, start + way * Math.Min(1, 3 * t / _reverseTime), isAlone ? Transform.Position : Seen);
            ShowBodyFrom(camera.Position);
            yield return null;
        }
        (_lookTarget, _camPos, _camRot) = (true, camera.Position, Seen);
        var announced = _deathParams;
        _delayedCallService.DelayedCall(_lookAtTargetTime, () =>
        {
            // The next life may have begun, or even ended, before.
            if (announced is null || announced != _deathParams || !this.Exists())
                return;
            announced.Killer = FindKiller();
            Dispatch(NotificationType.OnPlayerDeath, announced);
        });
    }

    /// <summary>At first the view is inside of his head, and before a wall it stays near: the body is only shown once it leaves the view free.</summary>
    private void ShowBodyFrom(Vector3 eye)
    {
        var isNear = head is not null && Vector3.Distance(eye, head.Position) < NearestHead;
        if (!fallen.Exists() || isNear == isBodyHidden)
            return;
        isBodyHidden = isNear;
        foreach (var part in fallen.Owner.GetAllInChildren<Renderer>())
            part.isOnlyShadow = isNear;
    }

    private static void Show(Transform camera, Vector3 position, Vector3 seen)
    {
        if (Vector3.DistanceSquared(position, seen) > 1e-4f)
            camera.SetPlace(position, Angles.LookRotation(seen - position, Vector3.UnitY));
    }

    private void OnPlayerRespawn(NotificationType type, NotificationParams? data)
    {
        if (_deathParams is null)
            return;
        (_deathParams, _lookTarget, killer) = (null, false, null);
        ShowOwnShadow();
        if (fallen != _animator)
            fallen?.Owner.Destroy();
        _animator?.SetBool("Dead", false);
        ObjectPool.Return(Owner);
    }
}

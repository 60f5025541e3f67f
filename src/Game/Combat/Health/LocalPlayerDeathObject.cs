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

    /// <summary>Where the view may stand, in degrees from the killer's back, the best first.</summary>
    private static readonly float[] Sides = [0, 50, -50, 100, -100, 180];

    /// <summary>Metres from the killer's head to the view. From nearer he wouldn't be seen for his hair.</summary>
    private const float LeastRoom = 1.2f;

    /// <summary>Metres more that another side needs, or the view would waver with a killer who walks along a wall.</summary>
    private const float RoomToChange = 0.3f;

    /// <summary>Metres from the view to the player's own head.</summary>
    private const float NearestHead = 1.6f;

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    /// <summary>The body of whoever wears no costume.</summary>
    [Authored] private Animator? _animator = null;

    /// <summary>Where the view backs away to.</summary>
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

    /// <summary>The one of <see cref="Sides"/> that the view has taken.</summary>
    private float side;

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
        (isAlone, hasKillerFallen, side) = (killer is null, false, 0);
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
        _camPos = Vector3.Lerp(_camPos, FindPlace(killerPlace + HeadHeight), Math.Min(1, Time.Delta * _forwardSpeed));
        _camRot = Vector3.Lerp(_camRot, Seen, Math.Min(1, Time.Delta * _forwardSpeed * 0.5f));
        Show(_camera, _camPos, _camRot);
        ShowBodyFrom(_camPos);
    }

    /// <summary>Null from when he has left: his body waits in the pool, and comes back as somebody else.</summary>
    private SceneObject? FindKiller() => killer = killer is { IsDestroyed: false, IsActiveInHierarchy: true } ? killer : null;

    private Vector3 Seen => killerPlace + (isKillerLying ? FallenHeight : HeadHeight);

    private void FollowKiller()
    {
        isKillerLying = FindKiller()?.Get<Health>()?.IsAlive() is false;
        hasKillerFallen |= isKillerLying;
        if (!hasKillerFallen && killer is not null)
            (killerPlace, killerAhead) = (killer.Transform.Position, killer.Transform.Forward);
    }

    /// <summary>Behind the killer, or beside and even before him where a wall at his back leaves no room.</summary>
    private Vector3 FindPlace(Vector3 eyes)
    {
        var best = eyes;
        foreach (var next in Sides)
        {
            var back = Vector3.Transform(killerAhead, Quaternion.CreateFromAxisAngle(Vector3.UnitY, float.DegreesToRadians(next)));
            var place = FreeWay(eyes, eyes - 2 * back);
            var room = Vector3.Distance(eyes, place);
            if (room >= (next == side ? LeastRoom : LeastRoom + RoomToChange))
            {
                side = next;
                return place;
            }
            if (room > Vector3.Distance(eyes, best))
                best = place;
        }
        return best;
    }

    /// <summary>The view doesn't go through walls.</summary>
    private Vector3 FreeWay(Vector3 from, Vector3 to) =>
        Physics.LineCast(from, to, out var wall, World.Content.LayerMask("Default", "Map")) ? Vector3.Lerp(from, wall.Point, 0.9f) : to;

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
        var way = FreeWay(start, _backPos?.Transform.Position ?? start) - start;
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

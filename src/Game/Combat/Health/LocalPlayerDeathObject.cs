using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// What players see of their own death: the body falls, the view backs away from it with the body in its middle, then turns to the killer and
/// follows him, or comes back to the body when the killer is gone. It ends with the next life or the match.
/// </summary>
public sealed class LocalPlayerDeathObject : DIBehaviour
{
    /// <summary>From a character's feet, standing and lying.</summary>
    private static readonly Vector3 HeadHeight = new(0, 1.7f, 0), HipHeight = new(0, 0.7f, 0), FallenHeight = new(0, 0.3f, 0);

    /// <summary>Metres from the killer to the view.</summary>
    private const float KillerDistance = 2.7f;

    /// <summary>
    /// The view looks this far below the killer's head for each metre between them, so that the killer stands above the text of the death screen.
    /// </summary>
    private const float Lowered = 0.37f;

    /// <summary>The share of its time by the player's body after which the view turns to the killer.</summary>
    private const float TurnStart = 0.75f;

    /// <summary>Metres from the view to the player's own head.</summary>
    private const float NearestHead = 1.6f;

    [Inject] private readonly IDelayedCallService _delayedCallService = null!;

    /// <summary>The body that falls, unless the player wears a costume.</summary>
    [Authored] private Animator? _animator = null;

    /// <summary>The place that the view backs away to, if nothing is in its way.</summary>
    [Authored] private SceneObject? _backPos = null;

    /// <summary>Seconds.</summary>
    [Authored] private float _reverseTime = 1;

    /// <summary>How closely the view follows the killer, a second.</summary>
    [Authored] private float _forwardSpeed = 8;

    /// <summary>Seconds until the death is announced.</summary>
    [Authored] private float _lookAtTargetTime = 3;

    /// <summary>Parts of the player's living body, of which the player's own client shows only the shadow.</summary>
    private readonly List<Renderer> ownShadow = [];

    private Transform? _camera;
    private SceneObject? killer;
    private Animator? fallen;

    /// <summary>Heads of the fallen body and of the killer.</summary>
    private Transform? head, killerHead;

    /// <summary>Null until it is first decided.</summary>
    private bool? isBodyHidden;

    private PlayerDeathParams? _deathParams;
    private bool _lookTarget;
    private Vector3 _camPos, _camRot;

    /// <summary>Where whoever is shown stands or lies, and looks.</summary>
    private Vector3 shownPlace, shownAhead;

    private Transform? shownHead;

    private bool isAlone, isShownLying, hasKillerFallen;

    private Viewpoint? viewpoint;

    /// <param name="player">The player who died.</param>
    /// <param name="killer">Null when no other character was involved.</param>
    /// <param name="isHeadShot">Whether the last hit was to the head.</param>
    /// <param name="idWeaponUpgrade">The weapon that killed; 0 for none.</param>
    public void StartDeath(SceneObject player, SceneObject? killer, bool isHeadShot, int idWeaponUpgrade)
    {
        _deathParams = PlayerDeathParams.Get(player, killer, idWeaponUpgrade);
        (this.killer, killerHead) = (killer, killer?.Get<AnimatorMonitor>()?.body?.Owner.FindDeep("Head")?.Transform);
        _lookTarget = false;
        _camera = player.Get<CharacterLocomotion>()?.Camera?.Transform;
        (isAlone, hasKillerFallen) = (killer is null, false);
        viewpoint = new Viewpoint(KillerDistance, Walls);
        if (killer is not null)
        {
            (shownPlace, shownAhead, shownHead) = (killer.Transform.Position, killer.Transform.Forward, killerHead);
            Face(shownPlace);
        }
        if (_camera is null)
            return;
        fallen = BodyOf(player);
        _animator?.Owner.SetActive(fallen == _animator);
        // The body falls in the direction that the others see, not in the one that the view looks in.
        fallen?.Transform.Rotation = player.Transform.Rotation;
        var rest = Transform.Position + FallenHeight;
        if (fallen is not null)
            rest += Fall.Begin(fallen, Transform.Position, player.Get<AnimatorMonitor>()?.FallsBack(Vector3.Zero, killer) is true);
        (head, isBodyHidden) = (fallen?.Owner.FindDeep("Head")?.Transform, null);
        HideOwnShadow(player);
        StartRoutine(BackAway(_camera, rest));
    }

    private Animator? BodyOf(SceneObject player)
    {
        if (player.Get<CharacterViewWrapper>()?.Costume is { } costume && ResourceWrapper.GetLobbyCostume(costume.skinPrefab) is { } template)
            return template.Copy(Transform).Animator;
        if (_animator is not null && player.Get<AnimatorMonitor>()?.body is { } worn)
            Dress(_animator.Owner, worn.Owner);
        return _animator;
    }

    /// <summary>Gives the falling body the clothes of the player's living one.</summary>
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

    /// <summary>Hides the shadow of the player's living body, because the falling one throws its own.</summary>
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
        if (GameModeManager.CurrentGameMode is { IsResultTold: true })
        {
            Owner.Destroy();
            return;
        }
        if (!_lookTarget || _camera is null || isAlone || IsOver)
            return;
        FollowKiller();
        var place = viewpoint!.Find(shownPlace, shownAhead, isShownLying ? Seen : shownPlace + HipHeight);
        var seen = Seen - new Vector3(0, Lowered * Vector3.Distance(place, shownPlace + HeadHeight), 0);
        var next = viewpoint.GoAround(_camPos, place, Seen);
        var isFree = viewpoint.IsFree(_camPos, next) && viewpoint.IsFree(next, place);
        _camPos = isFree ? Vector3.Lerp(_camPos, next, Math.Min(1, Time.Delta * _forwardSpeed)) : place;
        _camRot = isFree ? Vector3.Lerp(_camRot, seen, Math.Min(1, Time.Delta * _forwardSpeed * 0.5f)) : seen;
        Show(_camera, _camPos, _camRot);
        ShowBodyFrom(_camPos);
    }

    /// <summary>The result is about to be shown. Until then the picture stands still.</summary>
    private static bool IsOver => GameModeManager.CurrentGameMode is { CurrentGameState: GameState.Finish };

    /// <summary>Null once the killer has left the match: the body is back in its pool, and will return as another character.</summary>
    private SceneObject? FindKiller() => killer = killer is { IsDestroyed: false, IsActiveInHierarchy: true } ? killer : null;

    private int Walls => World.Content.LayerMask("Default", "Map", "Props");

    private Vector3 Seen => isShownLying ? MiddleOf(shownPlace, shownHead) : shownPlace + HeadHeight;

    /// <summary>The middle of the falling body.</summary>
    private Vector3 Body => MiddleOf(Transform.Position, head);

    private static Vector3 MiddleOf(Vector3 feet, Transform? head) => Vector3.Lerp(feet, head?.Position ?? feet, 0.5f) + FallenHeight;

    private void FollowKiller()
    {
        var health = FindKiller()?.Get<Health>();
        var isLying = health?.IsAlive() is false;
        // Until the death is declared the killer may turn out to live.
        hasKillerFallen |= health?.TimeSinceDeath is not null;
        if (killer is null || (hasKillerFallen && !isLying))
            (shownPlace, shownAhead, shownHead, isShownLying) = (Transform.Position, Transform.Forward, head, true);
        else if (!hasKillerFallen)
            (shownPlace, shownAhead, shownHead, isShownLying) = (killer.Transform.Position, killer.Transform.Forward, killerHead, isLying);
        else
            isShownLying = true;
    }

    private void Face(Vector3 point)
    {
        var way = point - Transform.Position;
        way.Y = 0;
        if (way.LengthSquared() > 0.01f)
            Transform.Rotation = Angles.LookRotation(way, Vector3.UnitY);
    }

    /// <param name="rest">The middle of the body once it lies.</param>
    private IEnumerator BackAway(Transform camera, Vector3 rest)
    {
        var start = camera.Position;
        var distance = _backPos is null ? 0 : Vector3.Distance(_backPos.Transform.Position with { Y = 0 }, Transform.Position with { Y = 0 });
        var way = new Viewpoint(distance, Walls).Find(Transform.Position, Transform.Forward, rest) - start;
        // The view begins above the body, from where it would look straight down.
        var ahead = start + Transform.Forward * distance;
        for (var t = 0f; t < _reverseTime; t += Time.Delta)
        {
            FollowKiller();
            var share = t / _reverseTime;
            var back = Math.Min(1, 3 * share);
            var turn = isAlone ? 0 : Math.Max(0, (share - TurnStart) / (1 - TurnStart));
            Show(camera, start + way * back, Vector3.Lerp(Vector3.Lerp(ahead, Body, Math.Min(1, 2 * back)), Seen, turn * turn * (3 - 2 * turn)));
            ShowBodyFrom(camera.Position);
            yield return null;
        }
        (_lookTarget, _camPos, _camRot) = (true, camera.Position, Seen);
        var announced = _deathParams;
        _delayedCallService.DelayedCall(_lookAtTargetTime, () =>
        {
            // The player may have come back to life since then, or even have died again.
            if (announced is null || announced != _deathParams || !this.Exists() || IsOver)
                return;
            announced.Killer = FindKiller();
            Dispatch(NotificationType.OnPlayerDeath, announced);
        });
    }

    /// <summary>
    /// Shows the body only when the view is far enough from its head. At first the view is inside the head, and near a wall it stays close to it.
    /// </summary>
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

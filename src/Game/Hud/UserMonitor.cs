/*
 * Draws markers in each late update: it drops those of mates who are gone, updates one for each
 * mate who is there, looks for an enemy along the camera's line of sight, and finally spreads the
 * markers so that names don't overlap. OnAttachCharacter supplies the player, team info and
 * camera, and nothing is updated while one of them is missing. Mates' markers are borrowed from
 * ObjectPool and go back when the mate is gone, the character is detached or the monitor is
 * disabled.
 */
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>Keeps a marker over each team mate, and one over the enemy that the player looks at.</summary>
public sealed class UserMonitor : CharacterMonitor
{
    /// <summary>Metres.</summary>
    private const float EnemyReach = 30;

    /// <summary>A <see cref="UserInfoMarker"/>.</summary>
    public SceneObject? UserInfoMarkerPrefab;

    public UserInfoMarker? EnemyUserInfoMarker;

    /// <summary>
    /// By TeamPlayerInfo.id. Each marker in it is on loan from the pool, so an entry may only be
    /// dropped along with a call to ObjectPool.Return.
    /// </summary>
    private readonly Dictionary<int, UserInfoMarker> _teammate_markers = [];
    /// <summary>
    /// Refilled in each late update by KeepNamesApart; a field, so that no new list is made per
    /// frame. The same goes for the list of ids below.
    /// </summary>
    private readonly List<UserInfoMarker> placed = [];
    private readonly List<int> gone = [];
    private LocalPlayer? _local_player;
    private UserInfoTraker? _character_info;
    private Camera? _camera;

    protected override void OnAttachCharacter(SceneObject? character)
    {
        (_local_player, _character_info, _camera) = (character?.Get<LocalPlayer>(), character?.Get<UserInfoTraker>(), CameraObject?.Get<Camera>());
        if (character is null)
            HideAll();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        HideAll();
    }

    protected override void PoolLateUpdate()
    {
        if (_local_player is null || _character_info is null || _camera is null)
            return;
        RemoveGone(_local_player.TeamateList);
        for (var i = 0; i < _local_player.TeamateList.Count; i++)
            ShowMate(_local_player.TeamateList[i], _character_info, _camera);
        if (FindEnemy(_character_info) is { } enemy)
            EnemyUserInfoMarker?.UpdateMarker(enemy, _character_info, _camera);
        else
            EnemyUserInfoMarker?.Hide();
        // Has to follow the calls to UpdateMarker, as TakePlace starts from the height that they
        // have just set.
        KeepNamesApart();
    }

    private void ShowMate(TeamPlayerInfo mate, UserInfoTraker own, Camera camera)
    {
        if (!IsThere(mate) || UserInfoMarkerPrefab is null)
            return;
        // A marker is taken from the pool only when a mate first appears; later frames find it by
        // id, which lets it keep its lift and glide.
        if (!_teammate_markers.TryGetValue(mate.id, out var marker))
        {
            marker = ObjectPool.Take(UserInfoMarkerPrefab, Vector3.Zero, Quaternion.Identity, Transform).Get<UserInfoMarker>()!;
            _teammate_markers.Add(mate.id, marker);
        }
        marker.UpdateMarker(mate.player.Owner, own, camera);
    }

    /// <summary>No name covers another one. The enemy's matters most and stays where it is.</summary>
    private void KeepNamesApart()
    {
        // The order of the calls is the order of precedence: each marker makes way only for those
        // already in the list. A hidden marker doesn't join it and so takes no room.
        placed.Clear();
        EnemyUserInfoMarker?.TakePlace(placed);
        foreach (var marker in _teammate_markers.Values)
            marker.TakePlace(placed);
    }

    private void RemoveGone(IReadOnlyList<TeamPlayerInfo> mates)
    {
        // The ids are gathered first, so that the dictionary isn't changed while its keys are
        // being walked.
        foreach (var id in _teammate_markers.Keys)
            if (!IsListed(mates, id))
                gone.Add(id);
        foreach (var id in gone)
        {
            ObjectPool.Return(_teammate_markers[id].Owner);
            _teammate_markers.Remove(id);
        }
        gone.Clear();
    }

    /// <summary>
    /// A mate who is still in the team but dead or inactive counts as not listed, and so loses the
    /// marker until he is there again.
    /// </summary>
    private static bool IsListed(IReadOnlyList<TeamPlayerInfo> mates, int id)
    {
        for (var i = 0; i < mates.Count; i++)
            if (mates[i].id == id && IsThere(mates[i]))
                return true;
        return false;
    }

    private static bool IsThere(TeamPlayerInfo mate) => mate.player.Exists() && mate.player.Owner.IsActiveInHierarchy && mate.player.IsAlive();

    /// <summary>The enemy that the player looks at. Anything in between hides the enemy, team mates too.</summary>
    private SceneObject? FindEnemy(UserInfoTraker own)
    {
        // A dead player sees through another camera.
        if (own.Get<Health>() is not { } mine || !mine.IsAlive() || CameraObject?.Get<CameraController>() is not { } eyes || !Bullet.TryHit(eyes.LookPosition, eyes.LookForward, own.Owner, out var hit, EnemyReach))
            return null;
        // The ray may meet a collider deep in the character, so the info is looked for up through
        // the parents. A wall has none, and a team mate or a dead enemy fails the later tests;
        // each case gives null, which hides the marker.
        return hit.Object.GetInParents<UserInfoTraker>() is { } seen && !seen.IsTeamate(own.GetTeam()) && seen.Get<Health>() is { } health && health.IsAlive() ? seen.Owner : null;
    }

    private void HideAll()
    {
        foreach (var marker in _teammate_markers.Values)
            ObjectPool.Return(marker.Owner);
        _teammate_markers.Clear();
        EnemyUserInfoMarker?.Hide();
    }
}

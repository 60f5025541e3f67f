/*
 * Builds a playable range in one routine whose steps depend on each other: services first, then
 * the game data, an offline network client, a room, and only then the range, the camera and the
 * player. Each wait polls once a frame and has no time limit. Arm then gives the player his
 * weapons before the screen with the controls is copied in.
 */
using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Demo;

/// <summary>Opens a range without a match: a player with a weapon of each class, in a room of his own.</summary>
public sealed class RangeVisit : Component
{
    /// <summary>Comes once there are services: what one shoots at.</summary>
    public SceneObject? range;

    /// <summary>The controls and the crosshair.</summary>
    public SceneObject? screen;

    /// <summary>Where he stands.</summary>
    public SceneObject? place;

    protected override void OnFirstFrame() => World.StartRoutine(Open());

    private IEnumerator Open()
    {
        // An app that already runs is kept, and the settings aren't copied a second time.
        if (!App.HasInstance)
        {
            World.Content.Load<SceneObject>("Settings")?.Copy();
            App.Initialize(boots: false);
        }
        // A service that isn't there yet gives null, which also differs from Running, so the loop
        // waits for it too.
        while (App.Instance.Get<DialogsService>()?.GetStatus() != ServiceStatus.Running)
            yield return null;
        yield return DBManager.Init(null, fromAdmin: false);
        PhotonPool.StaticReinitPool();
        Network.Client.OfflineMode = true;
        while (!Network.Client.IsReadyToJoin)
            yield return null;
        Network.Client.CreateRoom(new RoomOptions { Name = "range" });
        while (Network.Client.State != ClientState.InRoom)
            yield return null;
        Network.Client.IsMessageQueueRunning = true;
        range?.Copy();
        World.Content.Load<SceneObject>("Characters/Match/Camera")?.Copy();
        // Without a place, the player starts where this component stands.
        var start = place?.Transform ?? Transform;
        if (Network.Create("Characters/Match/Player", start.Position, start.Rotation) is not { } player)
            yield break;
        while (player.Get<LocalPlayer>() is not { IsReady: true })
            yield return null;
        Arm(player);
        screen?.Copy();
    }

    /// <summary>The first of each class that the catalogue has.</summary>
    private static void Arm(PhotonView player)
    {
        var record = new PlayerGameInfo { id = Network.Client.LocalPlayer.ActorNumber };
        // Grenade itself is left out. A class without a weapon that has a prefab adds 0, so the
        // list keeps one entry per class, in the order of the enum.
        for (var kind = WeaponClass.AssaultRifle; kind < WeaponClass.Grenade; kind++)
            record.idWeaponUpgrades.Add(DBManager.weaponTable.FirstOrDefault(weapon => weapon.WeaponClass == kind && weapon.weaponPrefab.Length > 0)?.id ?? 0);
        player.Get<UserInfoTraker>()?.Init(record);
        player.Get<CharacterLoadout>()?.LoadWeapons();
        player.Get<CharacterLoadout>()?.LoadGrenades();
    }
}

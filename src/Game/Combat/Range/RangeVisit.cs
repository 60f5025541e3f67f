using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// Opens a shooting range without a match, in a room of the player's own. A player who comes from the lobby brings the own weapons; when
/// the range is opened without the game, it lends one of each class.
/// </summary>
public sealed class RangeVisit : Component
{
    private const string SceneName = "ShootingRange";

    private static readonly PerWorld<bool> isOpen = new();

    /// <summary>Comes once there are services: what one shoots at.</summary>
    public SceneObject? range;

    /// <summary>The controls, the crosshair and what the weapon in hand tells.</summary>
    public SceneObject? screen;

    /// <summary>Where the player stands.</summary>
    public SceneObject? place;

    /// <summary>The way back to the lobby, for a player who came from there.</summary>
    public SceneObject? exit;

    /// <summary>The player only practises: no ammunition or item is used up.</summary>
    public static bool IsOpen => isOpen.Value;

    private bool isFromLobby;
    private bool isLeaving;

    /// <summary>Goes from the lobby to the range.</summary>
    public static void Begin()
    {
        LobbyCharacterModelView.HideCharacter();
        App.Instance.Dispatch(NotificationType.CloseAllScreens);
        App.Instance.Dispatch(NotificationType.CloseAllWidgets);
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(
            ViewName.LoadingScreen, ViewCreationOptions.DisplayWithoutAnimation | ViewCreationOptions.NoShroud | ViewCreationOptions.DontRemoveOnSceneChange));
        World.Current.LoadScene(SceneName);
    }

    /// <summary>Leads a player who is at the range back to the lobby.</summary>
    public static void End() => World.Current.Find<RangeVisit>()?.Leave();

    protected override void OnEnable() => isOpen.Value = true;

    protected override void OnDisable() => isOpen.Value = false;

    protected override void OnFirstFrame()
    {
        isFromLobby = UserDBManager.WasInited;
        StartRoutine(Open());
    }

    protected override void OnFrame()
    {
        if (isFromLobby && !isLeaving && !FrontLayer.IsTaken && Input.TakePress(Key.Escape))
            Leave();
    }

    private void Leave()
    {
        if (!isFromLobby || isLeaving)
            return;
        isLeaving = true;
        App.Instance.Get<INetService>()?.LeaveRoom();
    }

    private IEnumerator Open()
    {
        App.InitializeAlone();
        while (App.Instance.Get<DialogsService>()?.GetStatus() != ServiceStatus.Running)
            yield return null;
        if (!UserDBManager.WasInited)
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
        var start = place?.Transform ?? Transform;
        if (Network.Create("Characters/Match/Player", start.Position, start.Rotation) is not { } player)
            yield break;
        while (player.Get<LocalPlayer>() is not { IsReady: true })
            yield return null;
        Arm(player);
        if (screen?.Copy() is { } shown)
            VirtualControlElementBase.Apply(shown, (isFromLobby ? App.Instance.Get<IPlayerDataService>()?.InputSettings : null) ?? ControlsLayout.Read(ControlsLayout.Default));
        if (!isFromLobby)
            yield break;
        exit?.Copy();
        App.Instance.Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.LoadingScreen, false));
    }

    private void Arm(PhotonView player)
    {
        var record = new PlayerGameInfo { id = Network.Client.LocalPlayer.ActorNumber };
        for (var kind = WeaponClass.AssaultRifle; kind < WeaponClass.Grenade; kind++)
            record.idWeaponUpgrades.Add(isFromLobby ? UserDBManager.user.Current.GetIdWeaponUpgradeBySlot((int)kind) : FirstOf(kind));
        record.idWeaponGrenadeUpgrades.Add(isFromLobby ? UserDBManager.user.Current.GetIdWeaponGrenadeBySlot(0) : FirstOf(WeaponClass.Grenade));
        player.Get<UserInfoTraker>()?.Init(record);
        player.Get<CharacterLoadout>()?.LoadWeapons();
        player.Get<CharacterLoadout>()?.LoadGrenades();
        if (player.Get<Inventory>() is not { } inventory)
            return;
        foreach (var item in inventory.AllItems)
            if (item.Type.Ammunition is { } rounds)
                inventory.PickupItemType(rounds, float.PositiveInfinity, -1, immediate: true, forceEquip: false);
    }

    private static int FirstOf(WeaponClass kind) =>
        DBManager.weaponTable.FirstOrDefault(weapon => weapon.WeaponClass == kind && weapon.weaponPrefab.Length > 0)?.id ?? 0;
}

using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Social;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// Makes a character a player's. On the player's own client it connects input and camera, knows team mates and enemies, and tells the other
/// clients what is in hand; on theirs it shows that.
/// </summary>
public sealed partial class LocalPlayer : DIPhotonPoolableBehaviour
{
    public PlayerInput? _input_controller;

    public FirstPersonObjects? fps_object;

    public CharacterViewWrapper? character_view;

    [Inject] private readonly IGameService gameService = null!;
    [Inject] private readonly GameSettings gameSettings = null!;
    [Inject] private readonly IPlayerDataService playerDataService = null!;
    [Inject] private readonly IVoiceService voiceService = null!;

    private readonly TeamLists teams;
    private Inventory? _inventory;
    private ItemSetManager? _itemSetManager;
    private DoubleTapSwitcher? double_tap_switcher;

    public LocalPlayer() => teams = new TeamLists(this);

    /// <summary>The player's record of the match. Null until it is found, and outside a match.</summary>
    public PlayerGameInfo? playerGameInfo { get; private set; }

    /// <summary>Characters of the other team. Known only on the player's own client.</summary>
    public IReadOnlyList<TeamPlayerInfo> EnemyList => teams.Enemies;

    /// <inheritdoc cref="EnemyList"/>
    public IReadOnlyList<TeamPlayerInfo> TeamateList => teams.Mates;

    /// <summary>The player's voice; null while this client doesn't hear it.</summary>
    public Speaker? Speaker { get; private set; }

    /// <summary>The player has weapons, and the others know of them.</summary>
    public bool IsReady { get; private set; }

    /// <summary>The character belongs to the player at this client.</summary>
    public bool IsOwn => View is null or { RoomView: null } or { IsOwnedByLocalPlayer: true };

    public static bool TeamContainsPlayerId(IReadOnlyList<TeamPlayerInfo> team, int id)
    {
        foreach (var player in team)
            if (player.id == id)
                return true;
        return false;
    }

    public override void PoolDispose()
    {
        if (_inventory is not null)
            _inventory.OnEquipItem -= OnEquip;
        if (IsOwn && World.Find<CameraController>(evenInactive: true) is { } camera && camera.Character == Owner)
            camera.AttachCharacter(null);
        if (double_tap_switcher.Exists())
            double_tap_switcher.Destroy();
        teams.Clear();
        (playerGameInfo, double_tap_switcher, Speaker, IsReady) = (null, null, null, false);
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (_inventory, _itemSetManager) = (Get<Inventory>(), Get<ItemSetManager>());
        Hear(Owner, CharacterEvents.Death, OnDeath);
        if (_input_controller is not null)
            _input_controller.Enabled = IsOwn;
        if (!IsOwn)
            return;
        character_view?.CurrentSkin?.Player?.DisableTrdView();
        Subscribe(NotificationType.OnPlayerGameInfoUpdate, OnPlayerGameInfoUpdate);
        Subscribe(NotificationType.OnPlayerGameInfoDelete, OnPlayerGameInfoDelete);
    }

    protected override IEnumerator InitRoutine()
    {
        if (Get<CharacterHealth>() is { } health)
            health.TimeInvincibleAfterSpawn = gameSettings.TimeInvincible;
        // Outside a match there are no records.
        if (View is { InstantiationData: not [] })
        {
            while ((playerGameInfo = gameService.gameMode?.GetPlayerGameInfoOf(View)) is null)
                yield return null;
            Owner.Name = playerGameInfo.name ?? Owner.Name;
            Get<UserInfoTraker>()?.Init(playerGameInfo);
        }
        if (IsOwn)
            SetUpOwn();
        if (Get<CharacterLoadout>() is { } loadout && playerGameInfo is not null)
        {
            yield return null;
            loadout.LoadWeapons();
            yield return null;
            loadout.LoadGrenades();
        }
        if (IsOwn)
            TellWeapon(null);
        else
            View?.Call(nameof(GetCurrentWeaponRPC), CallTarget.All);
        ShowLooks();
        if (IsOwn && _inventory is not null)
            _inventory.OnEquipItem += OnEquip;
        IsReady = true;
    }

    private void SetUpOwn()
    {
        World.Find<CameraController>()?.AttachCharacter(Owner);
        Hear(Owner, CharacterEvents.PlayerPlaying, OnPlaying);
        double_tap_switcher = Owner.Add<DoubleTapSwitcher>();
        if (playerGameInfo is null)
            return;
        if (Get<CharacterRespawner>() is { } respawner)
            respawner.Grouping = playerGameInfo.team;
        foreach (var info in gameService.gameMode?.playerGameInfos ?? [])
            teams.Sort(info);
    }

    private void OnPlayerGameInfoUpdate(NotificationType type, NotificationParams? data)
    {
        if (data is PlayerGameInfoUpdateNotificationParams { playerGameInfo: { } updated })
            teams.Sort(updated);
    }

    private void OnPlayerGameInfoDelete(NotificationType type, NotificationParams? data)
    {
        if (data is PlayerGameInfoDeleteNotificationParams { id: var id })
            teams.Remove(id);
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker) => Owner.GetInChildren<PlayerEmoticons>(evenInactive: true)?.Hide();

    /// <summary>Counts a kill on the weapon that made it, and shows an emoticon to the others.</summary>
    private void OnPlaying(PlayerPlayingEvent kind, object? data)
    {
        if (kind == PlayerPlayingEvent.Emoticon && data is EmoticonPlayerPlayEventView.Params emoticon)
            View?.Call(nameof(SendEmoticonsRPC), CallTarget.Others, (int)emoticon.Rarity, emoticon.Index);
        if (kind is not (PlayerPlayingEvent.Kill or PlayerPlayingEvent.Headshot or PlayerPlayingEvent.DoubleKill or PlayerPlayingEvent.TripleKill
            or PlayerPlayingEvent.QuadKill or PlayerPlayingEvent.Rampage))
            return;
        if (_inventory?.Held?.Get<WeaponFX>() is { } glow)
            glow.SetFXIntensivity(glow.CurrentKills + 1);
        // The weapon that killed may no longer be in hand: a grenade takes its time, and so does the news of a death.
        if (data is not WeaponUpgradeRecord { weaponRecord: { } weapon })
            return;
        playerDataService.AddWeaponKill(weapon.id, autoSave: true);
        _inventory?.Held?.Get<WeaponCustomize>()?.RedrawStatTrak();
    }

    private void OnEquip(Item item, int slot)
    {
        if (item.Get<WeaponFX>() is { } glow)
            glow.ResetToDefault();
        else
            WeaponFX.Tell(-1);
        item.Get<WeaponCustomize>()?.RedrawStatTrak();
        TellWeapon(null);
    }

    /// <param name="player">The player to tell; null for all others.</param>
    private void TellWeapon(Player? player)
    {
        if (_itemSetManager is not null)
            View?.Call(nameof(SendCurrentWeaponRPC), player, _itemSetManager.ActiveItemSetIndex[0]);
    }

    /// <summary>Ties a voice that this client hears to the player's character, if it is his.</summary>
    internal void TakeVoice(string userId)
    {
        if (userId == View?.Player?.UserId)
            Speaker = voiceService.FindSpeaker(userId);
    }

    [RemoteCall(FromAnyone = true)]
    private void GetCurrentWeaponRPC(Player sender)
    {
        if (IsOwn && !sender.IsLocal)
            TellWeapon(sender);
    }

    [RemoteCall]
    private void SendCurrentWeaponRPC(int itemSetIndex)
    {
        if (_inventory is null || _itemSetManager?.GetItemTypeByIndex(itemSetIndex) is not { } type)
            return;
        _inventory.PickupItemType(type, 1, -1, immediate: true, forceEquip: true);
    }

    [RemoteCall]
    private void SendEmoticonsRPC(int rarity, int index) =>
        Owner.GetInChildren<PlayerEmoticons>(evenInactive: true)?.SetEmoticons(new EmoticonPlayerPlayEventView.Params((ItemRarity)rarity, index));
}

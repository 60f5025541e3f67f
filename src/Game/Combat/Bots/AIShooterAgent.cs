using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// Makes a character a bot: ties it to its record of the match, arms, dresses and heals it, and knows its enemies. On the master its
/// behaviour tree and path finder move it; the other clients only show it, until one of them becomes the master.
/// </summary>
public sealed partial class AIShooterAgent : DIPhotonPoolableBehaviour, IFighter
{
    /// <summary>Seconds from the hit after which a bot wants a medkit until it uses one, at least and at most.</summary>
    internal const float QuickestMedkit = 0.7f, SlowestMedkit = 1.8f;

    /// <summary>Seconds that a bot waits for its record.</summary>
    private const float RecordTimeout = 10;

    /// <summary>Seconds between two looks at the health: from, to.</summary>
    [Authored] private Vector2 _useMedkitRandomTimes = new(6, 12);

    /// <summary>Health that one medkit gives back.</summary>
    [Authored] private float _medkitAmount = 50;

    /// <summary>A medkit is used only below this health.</summary>
    [Authored] private float _minHealthForMedkit = 55;

    [Inject] private readonly IGameService game_service = null!;
    [Inject] private readonly GameSettings game_settings = null!;

    private BehaviorTreeAgent? _behavior_tree_agent;
    private Health? _health;
    private Inventory? _inventory;
    private ItemSetManager? _item_set_manager;
    private double _next_time_for_medkit;
    private float _attack_distance;
    private PlayerGameInfo? player_game_info;

    /// <summary>Records of fighters whose characters are still to come.</summary>
    private readonly HashSet<PlayerGameInfo> awaited = [];

    public Dictionary<int, Health> EnemyList { get; } = [];

    /// <summary><see cref="UserInfoTraker.NoTeam"/> until the record is known.</summary>
    public int CurrentTeam { get; private set; } = UserInfoTraker.NoTeam;

    public bool InBattleZone { get; set; }

    /// <summary>The record is known.</summary>
    public bool is_bot_inited { get; private set; }

    public bool IsPlayModeState => GameModeManager.CurrentGameMode is { CurrentGameState: GameState.Play };

    public bool CanUseMedkit => Time.Now > _next_time_for_medkit && Health < _minHealthForMedkit;

    /// <summary>Without the shields.</summary>
    public float Health => _health?.HealthValue ?? 0;

    public float AttackDistance => _attack_distance;

    /// <summary>Binds the bot to its record.</summary>
    /// <param name="gameInfo">Its record.</param>
    /// <param name="enemies">The fighters of the other team, by record.</param>
    public void InitAIPlayer(PlayerGameInfo gameInfo, Dictionary<int, Health> enemies)
    {
        player_game_info = gameInfo;
        CurrentTeam = gameInfo.team;
        gameInfo.photonViewId = View?.ViewID ?? 0;
        EnemyList.Clear();
        foreach (var (id, enemy) in enemies)
            EnemyList[id] = enemy;
        if (Get<CharacterRespawner>() is { } respawner)
            respawner.Grouping = gameInfo.team;
        Get<UserInfoTraker>()?.Init(gameInfo);
        BeginLife();
        is_bot_inited = true;
    }

    public override void OnMasterSwitched(Player newMaster) => SetUpControl();

    public override void PoolAwake()
    {
        base.PoolAwake();
        SetUpControl();
    }

    public override void PoolDispose()
    {
        if (_inventory is not null)
            _inventory.OnEquipItem -= OnMineEquipItem;
        if (Get<NavAgent>() is { } agent)
            (agent.Enabled, agent.Destination) = (false, null);
        EnemyList.Clear();
        (player_game_info, CurrentTeam, InBattleZone, is_bot_inited, _attack_distance) = (null, UserInfoTraker.NoTeam, false, false, 0);
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        (_health, _inventory, _item_set_manager) = (Get<Health>(), Get<Inventory>(), Get<ItemSetManager>());
        _behavior_tree_agent = Get<BehaviorTreeAgent>();
        Hear(Owner, CharacterEvents.Respawn, BeginLife);
        Subscribe(NotificationType.OnPlayerGameInfoUpdate, OnPlayerGameInfoUpdate);
        Subscribe(NotificationType.OnPlayerGameInfoDelete, OnPlayerGameInfoDelete);
    }

    protected override void PoolUpdate()
    {
        if (!IsControlledHere || !CanUseMedkit)
            return;
        if (Owner.IsActiveInHierarchy)
            StartRoutine(UseMedkit());
        DrawMedkitTime();
    }

    protected override IEnumerator InitRoutine()
    {
        while (game_service.gameMode is null)
            yield return null;
        if (_health is not null)
            _health.TimeInvincibleAfterSpawn = game_settings.TimeInvincible;
        var id = View?.InstantiationData is [int first, ..] ? first : 0;
        var budget = RecordTimeout;
        PlayerGameInfo? record;
        while ((record = game_service.gameMode?.GetPlayerGameInfoById(id)) is null)
        {
            budget -= Time.Delta;
            if (budget <= 0 && Network.Client.IsMasterClient)
            {
                Log.Error("Destroy AI Shooter agent by timeout ");
                Network.Destroy(Owner);
                yield break;
            }
            yield return null;
        }
        Owner.Name = record.name ?? "Bot";
        InitAIPlayer(record, FindEnemies(record.team));
        Log.Info($"<color=Red>---- Bot inited {Owner.Name} ----</color>");
        if (_inventory is not { Enabled: true })
            yield break;
        if (Owner.GetInChildren<ItemPlacement>(evenInactive: true) is null)
        {
            Log.Error($"Error: ItemPlacement doesn't exist under the character {Owner.Name}");
            yield break;
        }
        _inventory.OnEquipItem += OnMineEquipItem;
        yield return null;
        LoadWeapons(_inventory, record.idWeaponUpgrades.FirstOrDefault(static id => id > 0));
        yield return null;
        LoadGrenades(_inventory, BotGrenade);
        ShowLooks(record);
    }

    /// <summary>Only the master's copy thinks and walks by itself.</summary>
    private void SetUpControl()
    {
        var isMaster = Network.Client.IsMasterClient;
        if (!isMaster)
            World.Keep(Owner);
        if (Get<BehaviorTree>() is { } tree)
            tree.Enabled = isMaster;
        if (Get<NavAgent>() is { } agent)
            agent.Enabled = isMaster;
        if (isMaster && _health is { HealthAttribute: not null } && !_health.IsAlive())
            _behavior_tree_agent?.RestUntilRespawn();
        DrawMedkitTime();
    }

    private Dictionary<int, Health> FindEnemies(int team)
    {
        var enemies = new Dictionary<int, Health>();
        foreach (var member in game_service.gameMode!.GetTeamMembers(1 - team))
            if (member.GetPhotonView()?.Get<CharacterHealth>() is { } health)
                enemies[member.id] = health;
        return enemies;
    }

    private void DrawMedkitTime() =>
        _next_time_for_medkit = Time.Now + URandom.gameplay.Range(_useMedkitRandomTimes.X, _useMedkitRandomTimes.Y);

    private IEnumerator UseMedkit()
    {
        yield return Wait.Seconds(URandom.gameplay.Range(QuickestMedkit, SlowestMedkit));
        _health?.Heal(_medkitAmount);
    }

    private void OnPlayerGameInfoUpdate(NotificationType type, NotificationParams? data)
    {
        if (data is PlayerGameInfoUpdateNotificationParams { playerGameInfo: { } updated } && awaited.Add(updated))
            App.Instance.StartRoutine(MeetFighter(updated));
    }

    private void OnPlayerGameInfoDelete(NotificationType type, NotificationParams? data)
    {
        if (data is PlayerGameInfoDeleteNotificationParams { id: var id })
            EnemyList.Remove(id);
    }

    /// <summary>Adds a fighter who joins or rejoins the match to the enemies, once the fighter's character is there.</summary>
    private IEnumerator MeetFighter(PlayerGameInfo updated)
    {
        // The bot's own record may still be missing, too.
        while (!is_bot_inited || !updated.GetPhotonView().Exists())
        {
            if (!this.Exists() || !IsObjectActive || game_service.gameMode?.playerGameInfos.Contains(updated) is not true)
            {
                awaited.Remove(updated);
                yield break;
            }
            yield return null;
        }
        awaited.Remove(updated);
        if (updated.team != CurrentTeam && updated.GetPhotonView()?.Get<CharacterHealth>() is { } health)
            EnemyList[updated.id] = health;
        foreach (var (id, enemy) in EnemyList)
            if (!enemy.Exists())
                EnemyList.Remove(id);
    }
}

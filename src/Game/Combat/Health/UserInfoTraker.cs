using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>
/// Ties a character to its record of the match: whose team he is in, who hurt him lately, and who is told of his death.
/// </summary>
public sealed class UserInfoTraker : DIPhotonPoolableBehaviour
{
    /// <summary>The team of who has no record.</summary>
    public const int NoTeam = 3;

    /// <summary>Seconds after the last harm in which it still counts as help.</summary>
    private const float AssistTime = 5;

    private readonly HashSet<SceneObject> attackers = [];
    private float _resetAssist;
    private Inventory? _inventory;

    /// <summary>Null until the match knows the character.</summary>
    public PlayerGameInfo? PlayerGameInfo { get; private set; }

    public void Init(PlayerGameInfo info) => PlayerGameInfo = info;

    /// <summary>Empty without a record.</summary>
    public string GetName() => PlayerGameInfo?.name ?? "";

    public int GetTeam() => PlayerGameInfo?.team ?? NoTeam;

    /// <summary>Never true without a record.</summary>
    public bool IsTeamate(int team) => PlayerGameInfo is { } info && info.team == team;

    /// <summary>He is the one who plays at this client.</summary>
    public bool IsLocalPlayer() => View is { IsOwnedByLocalPlayer: true };

    /// <summary>What lies in his right hand.</summary>
    public Item? GetCurrentWeaponItem() => _inventory?.GetItem(0);

    /// <summary>Null without a record.</summary>
    public SkinRecord? GetSkinById(int skinId) => PlayerGameInfo is null ? null : DBManager.skinTable.GetRecordById<SkinRecord>(skinId);

    /// <summary>How many the player still has of the grenade he carries.</summary>
    public int GetGrenadeCount() => GrenadeAmmo is > 0 and var ammo ? UserDBManager.userInventory.GetItemCount(ammo) : 0;

    /// <summary>In the first battle and on the range grenades cost nothing.</summary>
    private static bool HasFreeGrenades => RangeVisit.IsOpen || !UserDBManager.user.Current.isBattleTutorialFinished;

    /// <summary>There is one to throw.</summary>
    public bool HasGrenade => HasFreeGrenades || GetGrenadeCount() > 0;

    /// <summary>Takes a grenade out of the player's stock, as it leaves his hand.</summary>
    /// <returns>False when there is none.</returns>
    public bool UseGrenade()
    {
        if (HasFreeGrenades)
            return true;
        if (GetGrenadeCount() <= 0)
            return false;
        UserDBManager.userInventory.RemoveItem(GrenadeAmmo, 1, assign: false);
        return true;
    }

    /// <summary>Bound to <see cref="Health.OnDamageEvent"/>.</summary>
    public void OnDamage(float amount, Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (attacker is null || attacker == Owner)
            return;
        ForgetOldAttackers();
        attackers.Add(attacker);
        _resetAssist = Time.Now + AssistTime;
    }

    /// <summary>Bound to <see cref="Health.OnDeathEvent"/>.</summary>
    public void OnDeath(bool isHeadshot, int idWeaponUpgrade, SceneObject? killer)
    {
        if (killer == Owner)
            killer = null;
        ForgetOldAttackers();
        if (killer is not null)
            attackers.Remove(killer);
        SceneObject?[] helpers = [.. attackers];
        attackers.Clear();
        switch (GameModeManager.CurrentGameMode)
        {
            case TeamDeathmatchGameMode match:
                match.KillReport(killer, helpers, Owner, idWeaponUpgrade, isHeadshot);
                break;
            case ZombieGameMode waves:
                waves.KillReport(isHeadshot, killer, Owner);
                break;
        }
    }

    public override void PoolDispose()
    {
        PlayerGameInfo = null;
        attackers.Clear();
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        _inventory = Get<Inventory>();
    }

    /// <summary>The item that counts the carried grenades; 0 when he carries none.</summary>
    private int GrenadeAmmo => PlayerGameInfo?.idWeaponGrenadeUpgrades is [var grenade, ..]
        ? DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(grenade)?.weaponRecord?.idItemAmmo ?? 0
        : 0;

    private void ForgetOldAttackers()
    {
        if (_resetAssist < Time.Now)
            attackers.Clear();
    }
}

using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;

namespace Sixfold.Game.Combat;

/// <summary>Ties a character to its record of the match. Knows its team, who hurt it lately, and reports its death.</summary>
public sealed class UserInfoTraker : DIPhotonPoolableBehaviour
{
    /// <summary>The team of a character without a record.</summary>
    public const int NoTeam = 3;

    /// <summary>Seconds after the last harm in which it still counts as help.</summary>
    private const float AssistTime = 5;

    private readonly HashSet<SceneObject> attackers = [];
    private double _resetAssist;
    private Inventory? _inventory;

    /// <summary>Null until the match knows the character.</summary>
    public PlayerGameInfo? PlayerGameInfo { get; private set; }

    public void Init(PlayerGameInfo info) => PlayerGameInfo = info;

    /// <summary>Empty while the character has no record.</summary>
    public string GetName() => PlayerGameInfo?.name ?? "";

    public int GetTeam() => PlayerGameInfo?.team ?? NoTeam;

    /// <summary>False while the character has no record.</summary>
    public bool IsTeamate(int team) => PlayerGameInfo is { } info && info.team == team;

    /// <summary>The character belongs to the player at this client.</summary>
    public bool IsLocalPlayer() => View is { IsOwnedByLocalPlayer: true };

    /// <summary>The weapon in the character's right hand.</summary>
    public Item? GetCurrentWeaponItem() => _inventory?.GetItem(0);

    /// <summary>Null while the character has no record.</summary>
    public SkinRecord? GetSkinById(int skinId) => PlayerGameInfo is null ? null : DBManager.skinTable.GetRecordById<SkinRecord>(skinId);

    /// <summary>How many grenades of the carried kind the player has left.</summary>
    public int GetGrenadeCount() => GrenadeAmmo is > 0 and var ammo ? UserDBManager.userInventory.GetItemCount(ammo) : 0;

    /// <summary>In the first battle and on the range grenades cost nothing.</summary>
    private static bool HasFreeGrenades => RangeVisit.IsOpen || !UserDBManager.user.Current.isBattleTutorialFinished;

    /// <summary>There is one to throw.</summary>
    public bool HasGrenade => HasFreeGrenades || GetGrenadeCount() > 0;

    /// <summary>Takes a grenade out of the player's stock as it is thrown.</summary>
    /// <returns>False when the player has none left.</returns>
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

    /// <summary>The item that the carried grenades are counted by; 0 when none are carried.</summary>
    private int GrenadeAmmo => PlayerGameInfo?.idWeaponGrenadeUpgrades is [var grenade, ..]
        ? DBManager.weaponUpgradeTable.GetRecordById<WeaponUpgradeRecord>(grenade)?.weaponRecord?.idItemAmmo ?? 0
        : 0;

    private void ForgetOldAttackers()
    {
        if (_resetAssist < Time.Now)
            attackers.Clear();
    }
}

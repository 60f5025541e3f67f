using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>A grenade in the hand. Taking it throws it, and then the hand takes what it held before.</summary>
public sealed class GrenadeItem : UsableItem
{
    /// <summary>Of the flying grenade, which all clients share.</summary>
    public string thrownTemplate = "Items/Thrown/Grenade";

    public float DamageAmount = 100;

    /// <summary>Metres.</summary>
    public float radius = 5;

    /// <summary>Seconds from the throw to the explosion.</summary>
    public float fuse = 2;

    /// <summary>Metres a second.</summary>
    public float throwSpeed = 15;

    /// <summary>Degrees above the look.</summary>
    public float throwPitch = 8;

    /// <summary>Seconds from the start of the movement until it leaves the hand.</summary>
    public float throwDelay = 0.32f;

    /// <summary>Seconds from then on until the hand takes something else.</summary>
    public float afterThrow = 0.25f;

    /// <summary>It flies: the hand is empty.</summary>
    public bool IsThrown { get; private set; }

    private Routine? throwing;

    public override bool CanUse() => !IsThrown;

    protected override void UseOnce()
    {
        IsThrown = true;
        ShowUse();
        Item.Inventory?.TellHands(HandSign.Use);
        // Not as its own routine: a thrower who falls out of the level is switched off while he is put back, and would keep an empty hand.
        throwing = World.StartRoutine(Throw());
    }

    protected override void ApplyNumbers(WeaponUpgradeRecord record, GameSettings settings, float skill)
    {
        DamageAmount = record.damage * skill;
        (radius, fuse) = (record.radius > 0 ? record.radius : radius, record.time > 0 ? record.time : fuse);
        // The player's button waits for the next grenade; the hand itself is free at once.
        UseRate = throwDelay + afterThrow;
    }

    internal override void GetReady()
    {
        // The last throw may have given way to another item, and doesn't go on with this grenade.
        throwing?.Stop();
        IsThrown = false;
        ForgetLastUse();
    }

    private IEnumerator Throw()
    {
        yield return Wait.Seconds(throwDelay);
        if (!this.Exists() || !Item.IsEquipped || Character is not { } thrower || Locomotion is not { LookSource: { } eyes } character)
            yield break;
        if (IsLocalPlayers)
            thrower.Get<UserInfoTraker>()?.UseGrenade();
        var from = eyes.LookPosition;
        var ahead = eyes.LookDirection(from);
        var right = Vector3.Normalize(Vector3.Cross(ahead, Vector3.UnitY) + new Vector3(1e-4f, 0, 0));
        var direction = Vector3.Transform(ahead, Quaternion.CreateFromAxisAngle(right, float.DegreesToRadians(throwPitch)));
        // Begin close to the hand when the thrower stands at a wall, or the grenade would start behind it.
        var start = Bullet.IsBlocked(from, ahead, thrower, 0.8f) ? from : from + ahead * 0.5f + right * 0.15f;
        Item.VisibleObject?.SetActive(false);
        if (Network.Create(thrownTemplate, start, Angles.LookRotation(direction, Vector3.UnitY), Get<WeaponSettings>()?.WeaponUpgradeRecord?.id ?? 0)?.Get<Grenade>() is { } body)
            body.Throw(direction * throwSpeed + character.Velocity * 0.5f, this, thrower);
        yield return Wait.Seconds(afterThrow);
        if (this.Exists() && Item.IsEquipped)
            Item.Inventory?.GiveWay(() => character.GetAbility<EquipPrevious>()?.Start());
    }
}

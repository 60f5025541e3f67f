using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>What a player puts on a weapon, for every model of it: in the match, in the lobby and on show.</summary>
public static class WeaponDecoration
{
    /// <summary>Where a charm hangs on a weapon's model.</summary>
    public const string CharmPlace = "Charm";

    /// <summary>Where the counter of kills stands on it.</summary>
    public const string CounterPlace = "StatTrack";

    private const string Counter = "WeaponsAccessories/StatTraks/stattrak";

    /// <summary>Takes the old charm off the place and hangs another there.</summary>
    /// <param name="place">An object of the weapon's model; null for a weapon without one.</param>
    /// <param name="accessoryId">One that doesn't exist leaves it empty.</param>
    /// <param name="isMoved">The weapon is carried about, so its charm swings.</param>
    public static void HangCharm(SceneObject? place, int accessoryId, bool isMoved)
    {
        if (place is null)
            return;
        Clear(place);
        if (DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(accessoryId) is not { } accessory
            || World.Current.Content.Load<SceneObject>(accessory.accessoriesPath) is not { } template)
            return;
        var charm = template.Copy(place.Transform);
        charm.MoveToLayer(place.Layer);
        // It is smaller than what a shadow shows.
        foreach (var part in charm.GetAllInChildren<Renderer>(evenInactive: true))
            part.castsShadow = false;
        if (GameSettings.Instance.IsCharmPhysicsEnabled)
            return;
        Stiffen(charm);
        if (isMoved)
            charm.Add<CharmSwing>();
    }

    /// <summary>Stands a counter of kills on the place instead of the one before.</summary>
    /// <param name="place">An object of the weapon's model.</param>
    /// <param name="statTrackItem">0 and unknown ones leave it empty.</param>
    /// <param name="weapon">The player's record of this weapon; null when the player doesn't own it, and it has no counter.</param>
    /// <param name="kills">The player's kills with this weapon. A counter that is only tried on shows a number of its own.</param>
    public static void FitCounter(SceneObject place, int statTrackItem, UserWeaponRecord? weapon, int kills)
    {
        Clear(place);
        if (statTrackItem <= 0 || weapon is null || Array.Find(WeaponStatTracksData.Instance.GetStatTracks, one => one.Item?.id == statTrackItem) is not { } track
            || World.Current.Content.Load<StatTrack3DView>(Counter)?.Copy(place.Transform) is not { } counter)
            return;
        // It stands out from the weapon's side and faces the player who holds it.
        var side = place.Transform.LocalPosition.X > 0 ? 1 : -1;
        (counter.Transform.LocalPosition, counter.Transform.LocalRotation) = (new Vector3(side * 0.011f, 0.004f, 0), Angles.ToRotation(new Vector3(0, side * 62, 0)));
        counter.Owner.MoveToLayer(place.Layer);
        counter.SetNumbersColor(track.NumbersColor);
        counter.SetNumbers(weapon.PurchasedStatTracksIDs.Contains(statTrackItem) ? kills : track.DefaultNumbers);
    }

    /// <summary>Takes the physics from a thing and all its links, so that it moves as one piece.</summary>
    internal static void Stiffen(SceneObject thing)
    {
        foreach (var joint in thing.GetAllInChildren<Joint>(evenInactive: true))
            joint.Destroy();
        foreach (var body in thing.GetAllInChildren<RigidBody>(evenInactive: true))
            body.Destroy();
    }

    private static void Clear(SceneObject place)
    {
        foreach (var old in place.Transform.Children.ToArray())
            old.Owner.Destroy();
    }
}

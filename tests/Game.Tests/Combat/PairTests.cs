using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tests.Combat;

public sealed class PairTests
{
    private const int RightHand = 0, LeftHand = 1;

    [Fact]
    public void Two_pistols_lie_in_two_hands_and_fire_by_turns()
    {
        using var arena = new Arena();
        var shooter = arena.Add(isPlayers: false, Vector3.Zero, 0, "Lovebirds", "Kestrel");
        var (character, inventory) = (shooter.Get<CharacterLocomotion>()!, shooter.Get<Inventory>()!);
        var item = inventory.Held!;
        var pair = item.Get<DualWeaponExtension>()!;
        var (right, left) = (pair.ThirdPersonWeaponR.Pistol!, pair.ThirdPersonWeaponL.Pistol!);
        Assert.Equal((RightHand, LeftHand), (HandOf(right), HandOf(left)));

        var hands = new List<int>();
        var gun = (ShootableWeapon)item.Action!;
        gun.UseEvent.Add(() => hands.Add(HandOf(item.thirdPersonObject!.Get<ShootableWeaponProperties>()!.MuzzleFlashLocation!)));
        Fire(3);
        Assert.Equal([LeftHand, RightHand, LeftHand], hands);

        // Another weapon takes both out of the hands.
        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.AssaultRifle, force: true);
        arena.Step(0.5f);
        Assert.False(left.IsActiveInHierarchy);
        character.GetAbility<EquipUnequip>()!.StartEquipUnequip((int)WeaponClass.Pistol, force: true);
        arena.Step(0.5f);
        Assert.True(left.IsActiveInHierarchy);

        // Whoever puts the item to sleep begins with the left one again.
        item.Owner.SetActive(false);
        item.Owner.SetActive(true);
        hands.Clear();
        Fire(1);
        Assert.Equal([LeftHand], hands);

        inventory.DropItem(item);
        arena.Step(0.1f);
        Assert.False(left.Exists());

        void Fire(int shots)
        {
            for (var i = 0; i < shots; i++)
            {
                character.GetAbility<Use>()!.Start();
                arena.Step(gun.UseRate + 0.05f);
            }
        }
    }

    private static int HandOf(SceneObject part) => part.GetInParents<ItemSlot>()!.ID;
}

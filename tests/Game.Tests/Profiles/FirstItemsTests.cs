using Sixfold.Game.Boot;
using Sixfold.Game.Data;
using Sixfold.Online.Backend;

namespace Sixfold.Game.Tests.Profiles;

/// <summary>What a new player begins with, and what the operator changes of it.</summary>
public sealed class FirstItemsTests : ServedTests
{
    [Fact]
    public void Who_was_stopped_before_he_got_his_first_things_gets_them_next_time()
    {
        var folder = NewFolder();
        using (var game = Play(folder))
        {
            game.LogIn();
            game.User.firstInitDone = false;
            game.User.Save();
            game.Upload();
        }

        Lose(folder);
        using var next = Play(folder);
        Assert.True(next.LogIn());
    }

    [Fact]
    public void A_patch_is_applied_once()
    {
        var folder = NewFolder();
        var patch = new UpdateUserData { softCurrency = new IntValue { value = 100, enabled = true } }.ToBase64();
        using var game = Play(folder);
        game.LogIn();
        // An upload of the first login would take the place of the copy that the second one finds.
        game.Upload();
        SetOwnData(game, UserDBManager.FROM_ADMIN_KEY, patch);
        var data = game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData)!;
        Assert.Equal(patch, data[UserDBManager.FROM_ADMIN_KEY].Value);

        ProfileRestore.Settle(data, game.Backend);
        ProfileRestore.Settle(data, game.Backend);
        Assert.Equal(100, game.Data.SoftCurrency);

        WaitUntilPatchIsGone(game);
    }

    [Fact]
    public void What_the_operator_sets_for_a_new_player_holds_against_his_first_things()
    {
        using var game = Play(NewFolder());
        var patch = new UpdateUserData { softCurrency = new IntValue { value = 7, enabled = true, updateType = UpdateUserData.UpdateValueType.Assign } }.ToBase64();
        game.LogIn();
        game.Upload();
        game.User.firstInitDone = false;
        SetOwnData(game, UserDBManager.FROM_ADMIN_KEY, patch);
        Assert.True(ProfileRestore.Settle(game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData)!, game.Backend));
        game.GiveFirstItems();
        ProfileRestore.ApplyWaitingPatch(game.Backend);
        Assert.Equal(7, game.Data.SoftCurrency);
        Assert.True(game.Data.HardCurrency > 0);
        WaitUntilPatchIsGone(game);
    }

    [Fact]
    public void Everybody_has_his_first_weapons_at_hand_the_grenade_too()
    {
        using var game = Play(NewFolder());
        game.GiveFirstItems();
        Assert.True(game.User.GetIdWeaponGrenadeBySlot(0) > 0);

        // Some began when it was in no slot, and an operator may take a gun away.
        var rifle = game.User.GetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle);
        var (taken, gone) = (DBManager.weaponTable.GetRecordByWeaponName("MP5")!, int.MaxValue);
        game.User.SetIdWeaponGrenadeBySlot(0, 0, true);
        game.User.SetIdWeaponUpgradeBySlot(taken.idWeaponClass, taken.id, true);
        game.User.SetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle, gone, true);
        FirstItems.MendSlots();
        Assert.Equal(6, game.User.GetIdWeaponGrenadeBySlot(0));
        Assert.Equal((rifle, 0), (game.User.GetIdWeaponUpgradeBySlot((int)WeaponClass.AssaultRifle), game.User.GetIdWeaponUpgradeBySlot(taken.idWeaponClass)));

        UserDBManager.userInventory.AddItem(taken.idItem, 1, false);
        game.User.SetIdWeaponUpgradeBySlot(taken.idWeaponClass, taken.id, true);
        FirstItems.MendSlots();
        Assert.Equal(taken.id, game.User.GetIdWeaponUpgradeBySlot(taken.idWeaponClass));
    }

    private static void WaitUntilPatchIsGone(PlayerGame game) =>
        game.Until(() => game.Ask<IReadOnlyDictionary<string, UserDataValue>?>(game.Backend.LoadUserData)![UserDBManager.FROM_ADMIN_KEY].Value.Length == 0);
}

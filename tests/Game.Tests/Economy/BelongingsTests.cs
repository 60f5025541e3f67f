using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Players;
using Sixfold.Game.Tests.Profiles;

namespace Sixfold.Game.Tests.Economy;

public sealed class BelongingsTests : IDisposable
{
    private const int Heron = 30;
    private const int Medkit = 601;

    private readonly PlayerGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_level_or_a_paint_brings_the_gun_with_it_once()
    {
        var weapon = DBManager.weaponTable.GetRecordById<WeaponRecord>(Heron)!;
        var levels = DBManager.weaponUpgradeTable.GetAllUpgradesForWeapon(Heron);
        Belongings.Give(Item(levels[2].idItem), 1);
        Belongings.Give(Item(levels[2].idItem), 1);
        Assert.Equal([1, 1, 1, 0], levels.Take(4).Select(level => UserDBManager.userInventory.GetItemCount(level.idItem)));
        Assert.Equal([levels[2].idItem], game.User.NewUnlockedItems);

        var paint = DBManager.weaponSkinsTable.First(skin => !skin.isDefault && skin.weaponRecordId != Heron && !UserDBManager.userInventory.HasItem(skin.weapon!.idItem));
        Belongings.Give(paint.item!, 1);
        Assert.True(UserDBManager.userInventory.HasItem(paint.weapon!.idItem));
        Assert.Equal(paint.id, UserDBManager.userWeapons.GetRecordByWeaponId(paint.weaponRecordId)!.skinId);
        Assert.True(Belongings.IsDuplicate(paint.item!) && Belongings.IsDuplicate(weapon.item!));

        // The next paint is marked as new, and leads the player to its gun.
        game.User.NewUnlockedItems = [];
        Belongings.Give(DBManager.weaponSkinsTable.First(skin => skin.weaponRecordId == Heron && !UserDBManager.userInventory.HasItem(skin.itemId)).item!, 1);
        Assert.Equal([levels[2].idItem], game.User.NewUnlockedItems);
    }

    /// <summary>The badge of a collection is only shown.</summary>
    [Fact]
    public void Every_kind_of_thing_can_be_given_and_what_cannot_costs_nothing()
    {
        var badges = DBManager.itemTable.GetRecordsByType(DBItemType.Collection);
        var things = DBManager.itemTable.Except(badges).ToList();
        UserDBManager.SaveTogether(() => things.Concat(things).ToList().ForEach(static thing => Belongings.Give(thing, 1)));
        Assert.All(things, static thing =>
            Assert.Equal(Belongings.ChargesOf(thing) is null && UserDBManager.userInventory.GetItemCount(thing.id) == 1, Belongings.IsUnique(thing)));

        var money = game.Data.HardCurrency;
        Assert.Throws<InvalidOperationException>(() => new Purchase(MoneyType.HardCurrency, 1, static () => true, () => Belongings.Give(badges[0], 1)).TryBuy());
        Assert.Equal((true, money), (money > 0, game.Data.HardCurrency));
    }

    [Fact]
    public void Charges_are_bought_again_and_again_and_a_gun_once()
    {
        var (medkit, gun) = (Item(Medkit), DBManager.weaponTable.GetRecordById<WeaponRecord>(Heron)!.item!);
        game.Data.AddCurrency(gun.MoneyType, gun.Cost * 2);
        Assert.True(Purchase.Of(gun).TryBuy());
        Assert.False(Purchase.Of(gun).TryBuy());
        Assert.Equal(gun.Cost, UserDBManager.user.GetResourceCountByType(gun.MoneyType));

        game.Data.RemoveCurrency(MoneyType.SoftCurrency, game.Data.SoftCurrency);
        game.Data.AddCurrency(medkit.MoneyType, (medkit.Cost * 2) + 1);
        var before = UserDBManager.userInventory.GetItemCount(Belongings.ChargesOf(medkit)!.id);
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(_ => Purchase.Of(medkit, 3).TryBuy()).ToArray());
        Assert.Equal((before + 6, 1), (UserDBManager.userInventory.GetItemCount(Belongings.ChargesOf(medkit)!.id), game.Data.SoftCurrency));
    }

    [Fact]
    public void An_offer_whose_things_the_player_has_already_greets_nobody()
    {
        var offers = game.World.Content.Load<OffersSettings>("Settings/OffersSettings")!;
        game.User.playerRank = 10;
        var (summer, supplies) = (offers.Offers.First(static offer => offer.offerID == "summer"), offers.Offers.First(static offer => offer.offerID == "supplies"));
        foreach (var one in summer.inventoryItems)
        {
            Assert.Contains(summer, Week());
            Belongings.Give(Item(one.ItemId), 1);
        }

        foreach (var one in supplies.inventoryItems)
            Belongings.Give(Item(one.ItemId), 1);
        Assert.DoesNotContain(summer, Week());
        Assert.Contains(supplies, Week());
        foreach (var one in supplies.inventoryItems)
            Belongings.Give(Item(one.ItemId), one.count);
        Assert.DoesNotContain(supplies, Week());

        IEnumerable<OfferInfo?> Week() => Enumerable.Range(1, 8).Select(day => offers.FindOfferOfDay(new DateTime(2030, 1, day), Belongings.HasNews));
    }

    [Fact]
    public void Whatever_fails_while_it_is_given_costs_nothing()
    {
        game.Data.AddCurrency(MoneyType.SoftCurrency, 100);
        Assert.Throws<InvalidOperationException>(() => new Purchase(MoneyType.SoftCurrency, 60, () => true, () => throw new InvalidOperationException()).TryBuy());
        Assert.Equal(100, game.Data.SoftCurrency);
    }

    [Fact]
    public void Clothes_and_a_costume_take_turns()
    {
        var net = App.Instance.Get<INetService>()!;
        var (mask, costume) = (First(SkinClass.Masks), First(SkinClass.Costumes));
        Equipment.Wear(mask.item!, net);
        Assert.Equal((mask.id, 0), (game.User.GetIdSkinBySlot(SkinClass.Masks), game.User.GetIdSkinBySlot(SkinClass.Costumes)));
        Assert.True(Equipment.IsWorn(Item(251)));
        Equipment.Wear(costume.item!, net);
        // The costume hides the shirt that the player wears.
        Assert.False(Equipment.IsWorn(Item(251)));
        Assert.Equal((0, costume.id, 51), (game.User.GetIdSkinBySlot(SkinClass.Masks), game.User.GetIdSkinBySlot(SkinClass.Costumes), game.User.GetIdSkinBySlot(SkinClass.Tshirts)));
        Equipment.Wear(mask.item!, net);
        Assert.Equal((mask.id, 0), (game.User.GetIdSkinBySlot(SkinClass.Masks), game.User.GetIdSkinBySlot(SkinClass.Costumes)));
    }

    private static SkinRecord First(SkinClass skinClass) => DBManager.skinTable.GetRecordsByClass(skinClass)[0];

    private static ItemRecord Item(int id) => DBManager.itemTable.GetRecordById<ItemRecord>(id)!;
}

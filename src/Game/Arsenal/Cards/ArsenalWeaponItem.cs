using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The card of a gun or a knife, at the level that the player has reached, with the player's paint on it.</summary>
public sealed class ArsenalWeaponItem : ArsenalItem
{
    public Label? clipSize, range, power, aim;
    public Image? charmIcon;
    public StatTrackView? statTrackView;

    protected override void DrawStats()
    {
        if (ItemRecord?.Weapon is not { } weapon)
            return;
        var level = UserDBManager.userInventory.GetCurrentWeaponUpgradeRecord(weapon.id) ?? DBManager.weaponUpgradeTable.GetBaseWeaponUpgradeRecord(weapon.id);
        // A knife has neither a magazine nor sights.
        foreach (var number in (ReadOnlySpan<Label?>)[clipSize, aim])
            number?.Transform.Parent?.Owner.SetActive(weapon.WeaponClass != WeaponClass.Knife);
        clipSize.Write(CardNumbers.Of(level?.clipSize));
        range.Write(CardNumbers.Of(level?.firingDistance));
        power.Write(CardNumbers.Of(level?.Power));
        aim.Write(CardNumbers.Of(level?.firingDistanceOnAim));
        var own = UserDBManager.userInventory.HasItem(weapon.idItem) ? UserDBManager.userWeapons.GetRecordByWeaponId(weapon.id) : null;
        DrawCharm(weapon, own);
        DrawStatTrack(weapon, own);
    }

    protected override void UpdateView() { }

    private void DrawCharm(WeaponRecord weapon, UserWeaponRecord? own)
    {
        if (charmIcon is null)
            return;
        var usual = weapon.WeaponClass is WeaponClass.Grenade or WeaponClass.Knife ? null : WeaponTable.GetWeaponDefaultAccessoriesByType(weapon.id, WeaponAccessoriesType.Charms);
        if (usual is not null && own is { charmId: <= 0 })
            UserDBManager.userWeapons.CustomizeWeapon(weapon.id, usual.id, true);
        var charm = own is null ? usual : DBManager.weaponAccessoriesTable.GetRecordById<WeaponAccessoriesRecord>(own.charmId);
        charmIcon.Owner.SetActive(usual is not null && charm is not null && ItemRecord is { isHidden: false });
        if (charm?.item is { } shown)
            charmIcon.Sprite = ItemPictures.Icon(shown);
    }

    private void DrawStatTrack(WeaponRecord weapon, UserWeaponRecord? own)
    {
        if (statTrackView is null)
            return;
        var track = own is { equipStatTrackId: > 0 and var id } ? Array.Find(WeaponStatTracksData.Instance.GetStatTracks, one => one.Item?.id == id) : null;
        statTrackView.Owner.SetActive(track is not null);
        if (track?.Item is not { } item)
            return;
        statTrackView.SetOutlineVisible(item.itemRarity != ItemRarity.Common);
        statTrackView.SetOutlineColor(RarityColors.Instance.GetSubColorByType(item.itemRarity));
        statTrackView.SetNumbersColor(track.NumbersColor);
        statTrackView.SetNumbers(playerDataService.WeaponsKills.GetValueOrDefault(weapon.id));
    }
}

using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The page of clothes.</summary>
public sealed class ArsenalSkinsContent : ArsenalContent
{
    public ArsenalRankContainerItem? rankContainerItem;
    public ArsenalUnequipItem? unequipItem;
    public NewItemsNotification? glovesNotification, maskNotification, costumesBodyNotification, marksNotification, tshirtsNotification, pantsNotification, glassesNotification;

    public void LoadMasks() => LoadSkins(SkinClass.Masks);

    public void LoadCostumes() => LoadSkins(SkinClass.Costumes);

    public void LoadInsignias() => LoadSkins(SkinClass.Insignias);

    public void LoadGloves() => LoadSkins(SkinClass.Gloves);

    public void LoadTshirts() => LoadSkins(SkinClass.Tshirts);

    public void LoadPants() => LoadSkins(SkinClass.Pants);

    public void LoadGlasses() => LoadSkins(SkinClass.Glasses);

    public void LoadSkins(SkinClass skinClass)
    {
        UISoundType.ArsenalWeaponType.Play(skinClass);
        var canBeBare = skinClass is not (SkinClass.Gloves or SkinClass.Tshirts or SkinClass.Pants);
        List(
            rankContainerItem,
            rank => [.. from skin in DBManager.skinTable.GetRecordsForRankByClass(rank, skinClass) ?? [] where skin.item is not null select skin.item],
            SortingType.ByItemRarity,
            (int)skinClass,
            canBeBare ? list => MakeBareRow(list, skinClass) : null);
    }

    protected override void MarkNewItems() => NewItemMarks.Show(
        [glovesNotification, maskNotification, costumesBodyNotification, marksNotification, tshirtsNotification, pantsNotification, glassesNotification],
        item => DBManager.skinTable.GetRecordByItemId(item.id)?.SkinClass switch
        {
            SkinClass.Masks => maskNotification,
            SkinClass.Costumes => costumesBodyNotification,
            SkinClass.Insignias => marksNotification,
            SkinClass.Gloves => glovesNotification,
            SkinClass.Tshirts => tshirtsNotification,
            SkinClass.Pants => pantsNotification,
            SkinClass.Glasses => glassesNotification,
            _ => null,
        });

    private void MakeBareRow(RectTransform list, SkinClass skinClass)
    {
        unequipItem?.Copy(list).Init(isEquip: UserDBManager.user.Current.GetIdSkinBySlot(skinClass) == 0, skinClass switch
        {
            SkinClass.Masks => "ids_empty_hat",
            SkinClass.Costumes => "ids_empty_costume",
            _ => "ids_glasses_arsenal",
        });
    }
}

using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The page of armour.</summary>
public sealed class ArsenalArmorsContent : ArsenalContent
{
    public ArsenalRankContainerItem? rankContainerItem;
    public NewItemsNotification? headNotification, lowerBodyNotification, upperBodyNotification;

    public void LoadHeads() => LoadArmorByClass(ArmorClass.Head);

    public void LoadUpperBodies() => LoadArmorByClass(ArmorClass.UpperBodies);

    public void LoadLowerBodies() => LoadArmorByClass(ArmorClass.LowerBodies);

    protected override void MarkNewItems() => NewItemMarks.Show(
        [headNotification, lowerBodyNotification, upperBodyNotification],
        item => item.Armor?.ArmorClass switch
        {
            ArmorClass.Head => headNotification,
            ArmorClass.LowerBodies => lowerBodyNotification,
            ArmorClass.UpperBodies => upperBodyNotification,
            _ => null,
        });

    private void LoadArmorByClass(ArmorClass armorClass)
    {
        UISoundType.DefaultButtonClick.Play();
        List(
            rankContainerItem,
            rank => [.. from armor in DBManager.armorsTable.GetRecordsForRankByClass(rank, armorClass) ?? [] where armor.item is not null select armor.item],
            SortingType.ByArmorValue);
    }
}

using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Leads the player to what is new, by a mark on every button on the way there.</summary>
internal static class NewItemMarks
{
    /// <param name="marks">All that there are.</param>
    /// <param name="markOf">The one on an item's way; null for none.</param>
    public static void Show(ReadOnlySpan<NewItemsNotification?> marks, Func<ItemRecord, NewItemsNotification?> markOf)
    {
        foreach (var mark in marks)
            mark?.HideNotify();
        foreach (var id in UserDBManager.user.Current.NewUnlockedItems)
            if (DBManager.itemTable.GetRecordById<ItemRecord>(id) is { } item)
                markOf(item)?.ShowNotify();
    }
}

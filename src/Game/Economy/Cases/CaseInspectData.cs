using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>What <see cref="CaseInspectDialog"/> is opened with: one thing, alone or among those of its case.</summary>
public sealed record CaseInspectData(ItemRecord Item)
{
    /// <summary>What the case says of the thing; null for a reward of the season.</summary>
    public ChestItem? Entry { get; private init; }

    /// <summary>All that one can step through.</summary>
    public ChestItem[] All { get; private init; } = [];

    /// <summary>Takes the place of the thing's own picture.</summary>
    public Sprite? Icon { get; private init; }

    /// <summary>-1 shows none.</summary>
    public int Count { get; private init; } = -1;

    public static CaseInspectData OfReward(ItemRecord item, Sprite? icon, int count = -1) => new(item) { Icon = icon, Count = count };

    /// <summary>Null for what the catalogue lacks.</summary>
    public static CaseInspectData? OfCase(ChestItem entry, ChestItem[] all) =>
        DBManager.itemTable.GetRecordById<ItemRecord>(entry.itemId) is { } item ? new CaseInspectData(item) { Entry = entry, All = all } : null;

    public static CaseInspectData? Read(object? data)
    {
        if (data is not object[] { Length: >= 2 } values)
            return null;
        var count = values.ElementAtOrDefault(2) as int? ?? -1;
        return values[0] switch
        {
            ChestItem entry when values[1] is ChestItem[] all && OfCase(entry, all) is { } known => known with { Count = count },
            ItemRecord item => OfReward(item, values[1] as Sprite, count),
            ItemSetting setting when DBManager.itemTable.GetRecordById<ItemRecord>(setting.id) is { } item => OfReward(item, values[1] as Sprite, count),
            _ => null,
        };
    }

    public object[] Write() => Entry is null ? [Item, Icon!, Count] : [Entry, All, Count];

    public void Show() =>
        App.Instance.Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.CaseInspectDialog, ViewCreationOptions.NoShroud, Write()));
}

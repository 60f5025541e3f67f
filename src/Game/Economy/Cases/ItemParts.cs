using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Economy;

/// <summary>What a thing shows besides its picture, on its card as from near.</summary>
internal static class ItemParts
{
    /// <summary>The badge of its collection; hidden for 0, which is none.</summary>
    public static void ShowCollection(this Image? badge, int collection)
    {
        var path = DBManager.collectionsTable.GetRecordById<CollectionRecord>(collection)?.smallIconPath;
        badge.SafeGetSceneObject().SafeSetActive(path is not null);
        if (path is not null)
            badge?.Sprite = World.Current.Content.Load<Sprite>(path);
    }
}

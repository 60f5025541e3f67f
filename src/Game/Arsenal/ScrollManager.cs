using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Arsenal;

/// <summary>Moves the arsenal's list to an item that someone asks for.</summary>
public sealed class ScrollManager : DIBehaviour
{
    public ScrollView? scroll;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ArsenalScrollToItem, OnScrollToItem);
    }

    private void OnScrollToItem(NotificationType type, NotificationParams? sent)
    {
        if (sent?.GetData is not int id || !scroll.Exists())
            return;
        foreach (var item in scroll.Content.Owner.GetAllInChildren<ArsenalItem>())
        {
            if (item.ItemRecord?.id != id)
                continue;
            scroll.Content.AnchoredPosition += new Vector2(scroll.Viewport.Position.X - item.Transform.Position.X, 0);
            return;
        }
    }
}

using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Friends;

/// <summary>The rows of friends in the lists of a view: up to date, in order, each with the menu that it opens.</summary>
/// <param name="view">What the lists lie on.</param>
/// <param name="template">A row.</param>
/// <param name="menuTemplate">What can be done with a friend.</param>
/// <param name="findList">Null for a friend who belongs into none.</param>
internal sealed class FriendRows(RectTransform view, FriendInfoItem? template, FriendItemPopup? menuTemplate, Func<UserFriendRecord, ScrollView?> findList)
{
    private readonly Dictionary<string, FriendInfoItem> rows = [];
    private FriendItemPopup? menu;

    /// <summary>Rows have come, gone or changed their order.</summary>
    public event Action? Changed;

    /// <summary>Distance of the menu from the button that opens it.</summary>
    public float MenuOffset { get; init; }

    public PivotPosition MenuPivot { get; init; }

    /// <summary>The friends' ids.</summary>
    public IReadOnlyCollection<string> Ids => rows.Keys;

    /// <summary>All friends of the profile, in place of those that are listed.</summary>
    public void ListFriends()
    {
        foreach (var id in Ids.ToList())
            RemoveFriendInfoItem(id);
        foreach (var record in UserDBManager.userFriends)
            AddFriendInfoItem(record);
        SortFriendItems();
    }

    /// <summary>A friendship has changed, or what a friend does.</summary>
    public void Hear(NotificationParams? news)
    {
        switch (news)
        {
            case UpdateFriendsNotificationParams { UpdateType: FriendUpdateType.Remove } gone:
                RemoveFriendInfoItem(gone.FriendID);
                break;
            case UpdateFriendsNotificationParams change when UserDBManager.userFriends.GetFriendRecord(change.FriendID, true) is { } record:
                AddFriendInfoItem(record);
                break;
            case FriendOnlineParams friend when rows.TryGetValue(friend.FriendId, out var row):
                row.UpdateOnlineStatus();
                break;
            default:
                return;
        }
        SortFriendItems();
    }

    /// <summary>Adds the friend's row, or brings it up to date and into the list where it belongs now.</summary>
    private void AddFriendInfoItem(UserFriendRecord record)
    {
        if (findList(record) is not { } list || template is null)
        {
            RemoveFriendInfoItem(record.friendID);
            return;
        }

        if (!rows.TryGetValue(record.friendID, out var row))
            rows.Add(record.friendID, row = template.Copy(list.Content));
        else if (row.Transform.Parent != list.Content)
            row.Transform.SetParent(list.Content, keepWorldPlace: false);
        row.InitItem(record, ShowFriendPopup);
    }

    private void RemoveFriendInfoItem(string id)
    {
        if (rows.Remove(id, out var row))
            row.Owner.Destroy();
    }

    /// <summary>Friends who can be joined first, then others who are online.</summary>
    private void SortFriendItems()
    {
        foreach (var (id, row) in rows.OrderBy(static pair => pair.Value.OnlineSortIndex).ThenBy(static pair => pair.Value.FriendStatusSortIndex).Reverse().ToList())
        {
            // A request that has run out is removed by this look.
            if (UserDBManager.userFriends.GetFriendRecord(id, true) is { } record && findList(record) is not null)
                row.Transform.MoveToBack();
            else
                RemoveFriendInfoItem(id);
        }
        Changed?.Invoke();
    }

    /// <summary>One is open at most.</summary>
    private void ShowFriendPopup(RectTransform anchor, UserFriendRecord friend)
    {
        if (menu.Exists() || menuTemplate is null)
            return;
        menu = menuTemplate.Copy(anchor);
        menu.Transform.MoveToFront();
        // Beside the lowest rows there is no room below.
        var pivot = anchor.Position.Y < view.Size.Y / 2 ? PivotPosition.BottomRight : MenuPivot;
        menu.Init(friend, pivot, true, MenuOffset);
        menu.Show();
    }
}

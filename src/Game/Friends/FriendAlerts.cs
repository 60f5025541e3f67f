using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Friends;

/// <summary>What the player is asked and told where friendships begin and end.</summary>
internal static class FriendAlerts
{
    /// <summary>Asks before a friend, or a request of either side, is taken off the list.</summary>
    public static ShowAlertNotificationParams AskToRemove(ILocaleService locale, IFriendService friends, UserFriendRecord friend) =>
        Ask(locale, "ids_remove_friend_title", "ids_remove_friend_info", friend, friends.EndFriendship);

    public static ShowAlertNotificationParams AskToConfirm(ILocaleService locale, IFriendService friends, UserFriendRecord friend) =>
        Ask(locale, "ids_confirm_friend_title", "ids_confirm_friend_info", friend, friends.AcceptFriend);

    public static ShowAlertNotificationParams TellSent(ILocaleService locale) =>
        ShowAlertNotificationParams.Notice(locale, "ids_add_friend_title", "ids_add_friend_sended", "ids_friends_tip");

    /// <summary>Sets up the button that asks a player for friendship. After the first request it only shows that there was one.</summary>
    /// <param name="button">The button that sends the request.</param>
    /// <param name="wasAsked">The request was sent, and the answer is still to come.</param>
    /// <param name="canBeAsked">False for a friend, and for the player's own row.</param>
    public static void Offer(Button? button, bool wasAsked, bool canBeAsked)
    {
        button?.Interactable = canBeAsked && !wasAsked;
        if (button?.Owner.GetInChildren<LocalizedItem>() is not { } words)
            return;
        words.stringId = wasAsked ? "ids_friend_out" : "ids_add_friend";
        words.ApplyLocalizedString();
    }

    /// <summary>There is no place for another friend.</summary>
    public static ShowAlertNotificationParams TellFull(ILocaleService locale)
    {
        var alert = ShowAlertNotificationParams.Notice(locale, "ids_friends_limit_title", "ids_friends_limit_info", "ids_friends_tip");
        alert.Body = locale.Format("ids_friends_limit_info", UserFriendsTable.MaxFriends);
        return alert;
    }

    /// <summary>Thanks the player for reporting somebody.</summary>
    public static ShowAlertNotificationParams TellReported(ILocaleService locale) =>
        ShowAlertNotificationParams.Notice(locale, "ids_enough_alert_title", "ids_report_send_body");

    private static ShowAlertNotificationParams Ask(ILocaleService locale, string title, string body, UserFriendRecord friend, Action<string, string, int> agreed)
    {
        // Remember the friend in question: the record may be removed or changed before the player answers.
        var (id, name, avatar) = (friend.friendID, friend.friendName, friend.friendAvaId);
        var question = ShowAlertNotificationParams.Question(locale, title, body, () => agreed(id, name, avatar));
        question.Body = locale.Format(body, name);
        question.Tip = locale.GetString("ids_friends_tip");
        return question;
    }
}

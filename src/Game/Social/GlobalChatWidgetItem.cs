using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Players;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>A line in the chat that all players share, with its writer's face.</summary>
public sealed class GlobalChatWidgetItem : TextChatWidgetItem
{
    /// <summary>Stands between the id of the writer's picture and the text.</summary>
    public const string Separator = "[:]";

    public Label? nameTextField, messageTextField;

    /// <summary>Opens the buttons for the writer; hidden for friends and the player's own lines.</summary>
    public SceneObject? userButton;

    public Image? avatar;

    private string sender_id = "";
    private string sender_name = "";

    public override void InitWithMessage(string format, string? sender_id, string? senderName, string message)
    {
        (this.sender_id, sender_name) = (sender_id ?? "", senderName ?? "");
        if (sender_name.Length == 0)
        {
            nameTextField?.Wraps = true;
            nameTextField.Write(string.Format(CultureInfo.InvariantCulture, format, Label.Escape(OthersWords.Line(message))));
            messageTextField.Write("");
            userButton.SafeSetActive(false);
            return;
        }

        if (message.IndexOf(Separator, StringComparison.Ordinal) is >= 0 and var end)
        {
            if (int.TryParse(message.AsSpan(0, end), NumberStyles.Integer, CultureInfo.InvariantCulture, out var id))
                avatar?.Sprite = AvatarsData.Instance.GetAvatarById(id).icon;
            message = message[(end + Separator.Length)..];
        }

        nameTextField.Write(string.Format(CultureInfo.InvariantCulture, format, Label.Escape(sender_name)));
        messageTextField.Write(OthersWords.Line(message));
        ShowUserButton();
    }

    /// <summary>Shows the button, except for friends and the player's own lines.</summary>
    public void ShowUserButton() => userButton.SafeSetActive(
        sender_id.Length > 0 && !(PlayFabService.TryGetPlayFabId(out var ownId) && ownId == sender_id)
        && UserDBManager.userFriends.GetFriendRecord(sender_id, true) is null);

    public void ShowAdditionalButtons() => Dispatch(
        NotificationType.ShowGlobalChatUserAdditionalButtons, new NotificationParams(new ChatAdditionalInfo(sender_id, sender_name, (RectTransform)Transform)));
}

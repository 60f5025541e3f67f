using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Social;

/// <summary>A line in a chat.</summary>
public class TextChatWidgetItem : DIBehaviour
{
    public Label? textField;

    /// <param name="format">{0} is the sender's name and {1} what he wrote; without a sender, {0} is the text.</param>
    /// <param name="sender_id">The sender's backend id.</param>
    /// <param name="senderName">Null when the line is a notice.</param>
    /// <param name="message">As it was written.</param>
    public virtual void InitWithMessage(string format, string? sender_id, string? senderName, string message)
    {
        var text = Label.Escape(OthersWords.Line(message));
        textField.Write(string.IsNullOrEmpty(senderName)
            ? string.Format(CultureInfo.InvariantCulture, format, text)
            : string.Format(CultureInfo.InvariantCulture, format, Label.Escape(senderName), text));
    }
}

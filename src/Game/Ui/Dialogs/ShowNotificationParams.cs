using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Tells the player something in passing.</summary>
public sealed class ShowNotificationParams : NotificationParams
{
    public NotificationDialogType NotificationType { get; set; }

    public string? Body { get; set; }

    public TextAlignment BodyAlignment { get; set; } = TextAlignment.Midline;

    public NotificationCloseHandler? CloseDelegate { get; set; }

    /// <summary>Id of the player who makes the game tell it; null for what the player himself or the game did.</summary>
    public string? Sender { get; set; }

    /// <summary>
    /// Whether its question is still one. Without a question: whether what it tells still goes on, which keeps it there. Null where time decides.
    /// </summary>
    public Func<bool>? IsOpen { get; set; }

    /// <summary>Handed back to <see cref="CloseDelegate"/>.</summary>
    public object? Payload { get; set; }

    public string? PositiveButtonText { get; set; }

    public string? Title { get; set; }

    public Sprite? Icon { get; set; }

    public TextAlignment TitleAlignment { get; set; } = TextAlignment.Midline;

    /// <summary>Tells the player what he waits for, for as long as he does.</summary>
    /// <param name="locale">Finds the words.</param>
    /// <param name="title">Id of its text, as the next.</param>
    /// <param name="body">What he waits for.</param>
    /// <param name="isOpen">See <see cref="IsOpen"/>.</param>
    public static ShowNotificationParams Waiting(ILocaleService locale, string title, string body, Func<bool> isOpen) => new()
    {
        // There is one at a time, however often he asks.
        Sender = PlayerBackend.OwnId,
        Title = locale.GetString(title),
        TitleAlignment = TextAlignment.MidlineLeft,
        Body = locale.GetString(body),
        BodyAlignment = TextAlignment.MidlineLeft,
        IsOpen = isOpen,
    };

    public override string ToString() =>
        $"[ShowNotificationParams: NotificationType={NotificationType}, CloseDelegate={CloseDelegate}, Payload={Payload}, Title={Title}, Body={Body}, " +
        $"PositiveButtonText={PositiveButtonText}]";
}

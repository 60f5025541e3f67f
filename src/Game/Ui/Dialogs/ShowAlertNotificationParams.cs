using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Asks or tells the player something.</summary>
public sealed class ShowAlertNotificationParams : NotificationParams
{
    public AlertDialogType AlertType { get; set; }

    public string? Body { get; set; }

    public TextAlignment BodyAlignment { get; set; } = TextAlignment.Midline;

    public AlertCloseHandler? CloseDelegate { get; set; }

    /// <summary>A yes takes away what nobody can bring back.</summary>
    public bool IsDangerous { get; set; }

    public string? NegativeButtonText { get; set; }

    /// <summary>Handed back to <see cref="CloseDelegate"/>.</summary>
    public object? Payload { get; set; }

    public string? PositiveButtonText { get; set; }

    public string? Title { get; set; }

    public string? Tip { get; set; }

    public TextAlignment TitleAlignment { get; set; } = TextAlignment.Midline;

    /// <summary>Stands large above the words; null for none.</summary>
    public Sprite? Picture { get; set; }

    /// <summary>What the picture shows, since a crosshair is drawn as it looks in a match; null for what is no item.</summary>
    public ItemRecord? Item { get; set; }

    /// <summary>Of the light behind the picture.</summary>
    public Color PictureLight { get; set; }

    /// <summary>Something to read, with a button that closes it.</summary>
    /// <param name="locale">Finds the words.</param>
    /// <param name="title">Id of its text, as those that follow.</param>
    /// <param name="body">What is to be read.</param>
    /// <param name="tip">In smaller letters below; null for none.</param>
    public static ShowAlertNotificationParams Notice(ILocaleService locale, string title, string body, string? tip = null) => new()
    {
        AlertType = AlertDialogType.Ok,
        Title = locale.GetString(title),
        Body = locale.GetString(body),
        Tip = tip is null ? null : locale.GetString(tip),
        PositiveButtonText = locale.GetString("ids_alert_ok"),
    };

    /// <summary>Tells the player that an item was bought, and shows it.</summary>
    public static ShowAlertNotificationParams Bought(ILocaleService locale, string title, ItemRecord item)
    {
        var notice = Notice(locale, title, "ids_buy_complete");
        (notice.Item, notice.Picture, notice.PictureLight) = (item, ItemPictures.Icon(item), RarityColors.Instance.GetColorByType(item.ItemRarity));
        return notice;
    }

    /// <summary>Tells the player that the item needs a higher rank.</summary>
    public static ShowAlertNotificationParams RankRequired(ILocaleService locale, int rank)
    {
        var notice = Notice(locale, "ids_error", "ids_rank_required");
        notice.Body = string.Format(CultureInfo.InvariantCulture, notice.Body!, rank);
        return notice;
    }

    /// <summary>A question that is answered by yes or no.</summary>
    /// <param name="locale">Finds the words.</param>
    /// <param name="title">Id of its text, as the next.</param>
    /// <param name="body">The question.</param>
    /// <param name="agreed">Called after a yes.</param>
    public static ShowAlertNotificationParams Question(ILocaleService locale, string title, string body, Action agreed) => new()
    {
        AlertType = AlertDialogType.YesNo,
        Title = locale.GetString(title),
        Body = locale.GetString(body),
        PositiveButtonText = locale.GetString("ids_yes"),
        NegativeButtonText = locale.GetString("ids_no"),
        CloseDelegate = (answer, _) =>
        {
            if (answer == AlertCloseResult.Positive)
                agreed();
        },
    };

    public override string ToString() =>
        $"[ShowAlertNotificationParams: AlertType={AlertType}, CloseDelegate={CloseDelegate}, Payload={Payload}, Title={Title}, Body={Body}, " +
        $"PositiveButtonText={PositiveButtonText}, NegativeButtonText={NegativeButtonText}]";
}

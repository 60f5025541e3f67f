using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Asks for stars. A player who gives many is led to the publisher's page for opinions.</summary>
public sealed class RateGameDialog : BaseViewController
{
    /// <summary>Index of the last star that leads to no page.</summary>
    private const int LastPoorStar = 2;

    /// <summary>The full stars, in their order.</summary>
    public SceneObject[] stars = [];

    [Inject] private readonly ILocaleService localeService = null!;

    /// <summary>Index of the chosen star; -1 for none.</summary>
    private int currentRate = -1;

    public void OnStarClick(int starIndex)
    {
        UISoundType.DefaultButtonClick.Play();
        currentRate = starIndex;
        for (var i = 0; i < stars.Length; i++)
            stars[i].SetActive(i <= starIndex);
    }

    public void OnRateUsClick()
    {
        if (currentRate > LastPoorStar)
        {
            if (PublisherSettings.Instance.StoreAddress is { } page)
                Links.Open(page);
            UserDBManager.user.Current.isRateGame = true;
            UserDBManager.user.Current.Save();
        }
        Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(localeService, "ids_thanks", "ids_thanks_for_rate"));
        OnCloseClick();
    }

    public void OnCloseClick()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseAndShowOthers();
    }

    public override void OnShroudClicked() => OnCloseClick();

    protected override void OnEnable()
    {
        base.OnEnable();
        UserDBManager.user.Current.isShowRateDialog = false;
        UserDBManager.user.Current.Save();
        OnStarClick(-1);
    }
}

using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>What the screen asks the server and the player.</summary>
public sealed partial class SettingsScreen
{
    private const string ServerOperation = "Settings";

    /// <summary>Only while the server knows the player.</summary>
    public SceneObject? accountPanel;

    public Toggle? profileTab;

    [Inject] private readonly IPlayFabService playFabService = null!;

    /// <param name="data">True opens the page of the profile.</param>
    public override void InitWithData(object? data)
    {
        if (data is true)
            profileTab?.IsOn = true;
    }

    private void WaitForServer()
    {
        StartBlockingOperation(ServerOperation);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.WaitLoaderDialog, data: new object[] { "ids_loading" }));
    }

    private void StopWaiting()
    {
        Dispatch(NotificationType.CloseView, CloseViewNotificationParams.Get(ViewName.WaitLoaderDialog, false));
        EndBlockingOperation(ServerOperation);
    }

    private void Tell(string title, string text) => Dispatch(NotificationType.ShowAlert, ShowAlertNotificationParams.Notice(_localeService, title, text));

    /// <summary>About what nobody can bring back.</summary>
    private void Ask(string title, string text, Action agreed)
    {
        var question = ShowAlertNotificationParams.Question(_localeService, title, text, () =>
        {
            if (this.Exists())
                agreed();
        });
        question.IsDangerous = true;
        Dispatch(NotificationType.ShowAlert, question);
    }
}

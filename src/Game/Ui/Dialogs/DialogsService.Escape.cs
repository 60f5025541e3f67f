using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Escape leaves what lies in front and Enter agrees to it, in the lobby and once a match is over. Until then the keys belong to the match.</summary>
public sealed partial class DialogsService
{
    private bool IsKeyFree => SceneIds.IsInLobby || World.FindAll<IMatchView>().Exists(static view => view.IsOver);

    /// <summary>Runs late, so that views behind another one have noticed in this frame that they are covered.</summary>
    protected override void OnLateFrame()
    {
        var keys = World.Module<InputModule>();
        var (leaves, agrees) = (keys.IsPressed(Key.Escape), keys.IsPressed(Key.Enter) || keys.IsPressed(Key.KeypadEnter));
        if ((leaves || agrees) && IsKeyFree && !FrontLayer.IsTaken && World.Find<UILocker>() is null && FindFront() is { IsSeen: true } front)
        {
            if (leaves && PopupController.FindShown(World) is { } bubble)
                bubble.Hide();
            else if (leaves)
                front.OnEscape();
            else
                front.OnEnter();
        }
    }

    /// <summary>Dialogs cover screens, whichever came first.</summary>
    private BaseViewController? FindFront() => _dialogStack.OfType<BaseViewController>()
        .Where(view => view.Exists() && view.Owner.IsActiveInHierarchy && !view.IsClosing && (view.IsSeen || view.coversAll) && view.ViewType is (ViewType.Screen or ViewType.Dialog or ViewType.Loader))
        .OrderBy(static view => view.ViewType).LastOrDefault();
}

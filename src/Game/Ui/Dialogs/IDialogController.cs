using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A view as its service sees it. The caller runs the routines; their first step runs at once.</summary>
public interface IDialogController
{
    /// <summary>The view has closed; it is destroyed right after.</summary>
    event DialogEventHandler? onClosed;

    /// <summary>A close starts, also an instant one.</summary>
    event DialogEventHandler? onClosingBegin;

    CanvasGroup? CanvasGroup { get; set; }

    ViewName ViewName { get; set; }

    /// <summary>Unique within the run.</summary>
    string ViewUID { get; set; }

    /// <summary>Seconds, above 0.</summary>
    float InDuration { get; }

    /// <summary>An in-place display or hide is running.</summary>
    bool IsAnimating { get; set; }

    /// <summary>The close button and a click beside the view close it.</summary>
    bool IsCloseEnable { get; set; }

    /// <summary>A close has started. There is no way back.</summary>
    bool IsClosing { get; }

    /// <summary>
    /// False while a view that comes by itself still opens: clicks and keys then go to what lies behind, for which the player reached before he
    /// could see the view, or to nobody where it covers all.
    /// </summary>
    bool IsSeen { get; }

    /// <summary>Seconds, above 0.</summary>
    float OutDuration { get; }

    /// <summary>Fades the view out and destroys it. Instant, all of that happens inside the call that starts it.</summary>
    IEnumerator Close(bool instant);

    /// <summary>Ends the view without its events.</summary>
    void Destroy();

    void GetDialogData();

    /// <summary>Takes what the view was opened with: a single value, or an array in an order of the view's own.</summary>
    void InitWithData(object? data);

    void OnShroudClicked();

    IEnumerator Open(bool instant);

    void SetButtonListeners();

    void SetDialogData();

    /// <summary>Shows a view again that hid itself.</summary>
    void StartDisplay(bool instant);

    /// <summary>Lets the view hide itself. Its service forgets it; only an instant hide destroys it.</summary>
    void StartHide(bool instant);
}

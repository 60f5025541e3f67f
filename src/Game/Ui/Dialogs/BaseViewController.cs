using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>
/// The base of every screen, widget, dialog and toast. A view is made by the <see cref="IDialogsService"/>, in this order:
/// creation hooks, <see cref="InitializeDialog"/>, <see cref="Open"/>, <see cref="InitWithData"/>.
/// </summary>
public abstract class BaseViewController : DIBehaviour, IDialogController
{
    [Inject] protected IDialogsService _dialogsService = null!;

    public ViewType ViewType;
    public CanvasGroup? canvasGroup;

    [Authored] protected bool _isCloseEnable = true;

    /// <summary>It fills the window with a ground of its own.</summary>
    public bool coversAll;

    /// <summary>Plays <see cref="showClip"/> and <see cref="hideClip"/>; where there is one it takes the place of its curve.</summary>
    public ClipPlayer? dialogAnimation;

    public Clip? showClip;
    public Clip? hideClip;

    /// <summary>How far the view is open, 0 to 1, over the share of the time that has passed. Both curves end at 1.</summary>
    public Curve inCurve = Curve.Out;

    public float inDuration = 0.33f;
    public Curve outCurve = Curve.Out;
    public float outDuration = 0.33f;

    /// <summary>Opening and closing change the opacity.</summary>
    public bool animAlpha = true;

    /// <summary>Opening and closing change the size.</summary>
    public bool animScale = true;

    public event DialogEventHandler? onClosed;

    public event DialogEventHandler? onClosingBegin;

    public CanvasGroup? CanvasGroup { get => canvasGroup; set => canvasGroup = value; }

    public ViewName ViewName { get; set; }

    public string ViewUID { get; set; } = "";

    public float InDuration => inDuration > 0 ? inDuration : 0.01f;

    public float OutDuration => outDuration > 0 ? outDuration : 0.01f;

    public bool IsAnimating { get; set; }

    public bool IsClosing { get; private set; }

    public bool IsSeen { get; private set; } = true;

    public virtual bool IsCloseEnable { get => _isCloseEnable; set => _isCloseEnable = value; }

    public virtual void GetDialogData() { }

    /// <summary>Sets the view's start; ends once it has been created and set up.</summary>
    public virtual IEnumerator InitializeDialog()
    {
        if (!dialogAnimation.Exists() || !showClip.Exists())
            Show(0);
        yield return WaitForStarted();
    }

    public virtual void InitWithData(object? data) { }

    public virtual void OnShroudClicked()
    {
        if (_isCloseEnable)
            CloseItself();
    }

    /// <summary>For what Escape does here outside a fight, usually the same as the button that leaves. Screens change by the menu.</summary>
    public virtual void OnEscape()
    {
        if (ViewType != ViewType.Screen)
            OnShroudClicked();
    }

    /// <summary>For what Enter does here outside a fight, where one answer alone is possible or the button in amber costs nothing.</summary>
    public virtual void OnEnter() { }

    public virtual void SetButtonListeners() { }

    public virtual void SetDialogData()
    {
        if (showClip.Exists())
            inDuration = Prepare(showClip, "show");
        if (hideClip.Exists())
            outDuration = Prepare(hideClip, "hide");
    }

    public virtual void StartDisplay(bool instant)
    {
        if (IsAnimating)
            return;
        IsAnimating = true;
        Owner.SetActive(true);
        SetInput(false);
        if (instant)
            FinishDisplay();
        else if (Owner.IsActiveInHierarchy)
            StartRoutine(display_co());
    }

    public virtual void StartHide(bool instant)
    {
        if (IsAnimating)
            return;
        IsAnimating = true;
        SetInput(true);
        if (instant)
        {
            onClosedInternal();
            Owner.Destroy();
        }
        else if (Owner.IsActiveInHierarchy)
        {
            onClosedInternal();
            StartRoutine(hide_co());
        }
    }

    public IEnumerator Open(bool instant)
    {
        if (!instant && inDuration > 0)
            yield return FadeIn();
        // A press that was meant for what lies behind is let go there, too. Looked for after this frame's presses and before its picture.
        if (this.Exists() && !IsSeen)
        {
            do
                yield return null;
            while (this.Exists() && !IsClosing && World.Module<PointerModule>().IsPressing);
        }
        if (this.Exists() && !IsClosing)
            FinishDisplay();
    }

    public IEnumerator Close(bool instant)
    {
        var isFading = IsClosing;
        IsClosing = true;
        onClosingBegin?.Invoke(this);
        if (!instant)
        {
            // Asked twice, or while it still opens, it goes on fading instead of lighting up again.
            if (isFading)
                yield break;
            yield return FadeOut();
        }
        if (!this.Exists())
            yield break;
        Transform.LocalScale = Vector3.Zero;
        if (canvasGroup.Exists())
            canvasGroup.Alpha = 0;
        IsAnimating = false;
        onClosedInternal();
        Owner.Destroy();
    }

    public void Destroy() => Owner.Destroy();

    /// <summary>
    /// For a view that comes by itself, before it opens: clicks go through it until it is seen. Where it covers all, they do nothing: what they
    /// would begin behind it, such as a search, nobody would see.
    /// </summary>
    public void ComeUnasked()
    {
        if (canvasGroup.Exists())
            (IsSeen, canvasGroup.Interactable, canvasGroup.BlocksInput) = (false, !coversAll, coversAll);
    }

    /// <summary>For a close button.</summary>
    public void HandleCloseButton()
    {
        if (IsCloseEnable)
            _dialogsService.CloseDialog(ViewUID);
    }

    /// <summary>Keeps all input away until <see cref="EndBlockingOperation"/>.</summary>
    public void StartBlockingOperation(string? description = null) => Dispatch(NotificationType.UiBlockingOperationStart, Describe(description));

    public void EndBlockingOperation(string? description = null) => Dispatch(NotificationType.UiBlockingOperationEnd, Describe(description));

    /// <summary>Runs on the service, so that the view closes also when it is hidden meanwhile.</summary>
    protected void CloseItself(bool instant = false) => ((Component)_dialogsService).StartRoutine(Close(instant));

    /// <summary>For a view that lies in place of all screens and widgets: they come back.</summary>
    protected void CloseAndShowOthers()
    {
        Dispatch(NotificationType.ShowAllScreens);
        Dispatch(NotificationType.ShowAllWidgets);
        CloseItself(instant: true);
    }

    /// <summary>Closes the view when the party's screen takes its place.</summary>
    protected void GiveWayToParty(Action close) => Subscribe(NotificationType.ShowView, (_, sent) =>
    {
        if (sent is ShowViewNotificationParams { ViewName: ViewName.TeamLobbyScreen })
            close();
    });

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        GetDialogData();
        SetDialogData();
        SetButtonListeners();
    }

    protected override void OnDisable() => IsAnimating = false;

    protected virtual IEnumerator display_co()
    {
        yield return FadeIn();
        if (this.Exists())
            FinishDisplay();
    }

    protected virtual IEnumerator hide_co()
    {
        yield return FadeOut();
        if (!this.Exists())
            yield break;
        IsAnimating = false;
        Owner.SetActive(false);
    }

    protected virtual void onClosedInternal() => onClosed?.Invoke(this);

    private static UiBlockingNotificationParams? Describe(string? description) =>
        string.IsNullOrEmpty(description) ? null : new UiBlockingNotificationParams(description);

    /// <returns>The clip's length.</returns>
    private float Prepare(Clip clip, string kind)
    {
        if (dialogAnimation.Exists() && dialogAnimation.Find(clip.Name) is null)
        {
            Log.Error($"{this} - Does not have its {kind} clip assigned to its Animation component in the inspector.");
            dialogAnimation.Add(clip);
        }
        return clip.Length;
    }

    private IEnumerator Play(Clip clip)
    {
        dialogAnimation!.clip = clip;
        dialogAnimation.Play();
        yield return Wait.Seconds(clip.Length);
        // A clip stands still while the view is hidden.
        if (dialogAnimation.Exists() && dialogAnimation.clip == clip)
            dialogAnimation.Finish();
    }

    private IEnumerator FadeIn()
    {
        if (dialogAnimation.Exists() && showClip.Exists())
        {
            yield return Play(showClip);
            yield break;
        }
        for (var time = 0f; inDuration > 0 && inCurve.Evaluate(time / inDuration) is < 1 and var progress; time += World.Clock.Delta)
        {
            Show(progress);
            yield return Wait.FrameEnd;
            if (!this.Exists() || IsClosing)
                yield break;
        }
        Show(1);
    }

    private IEnumerator FadeOut()
    {
        if (dialogAnimation.Exists() && hideClip.Exists())
        {
            yield return Play(hideClip);
            yield break;
        }
        for (var time = 0f; outDuration > 0 && outCurve.Evaluate(time / outDuration) is < 1 and var progress; time += World.Clock.Delta)
        {
            Show(1 - progress);
            yield return Wait.FrameEnd;
            if (!this.Exists())
                yield break;
        }
        Show(0);
    }

    private void Show(float progress)
    {
        progress = Math.Clamp(progress, 0, 1);
        if (animAlpha && canvasGroup.Exists())
            canvasGroup.Alpha = progress;
        if (animScale)
            Transform.LocalScale = new Vector3(progress);
    }

    private void FinishDisplay()
    {
        if (canvasGroup.Exists())
            canvasGroup.Alpha = 1;
        SetInput(true);
        Transform.LocalScale = Vector3.One;
        IsAnimating = false;
    }

    private void SetInput(bool takesInput)
    {
        if (canvasGroup.Exists())
            (IsSeen, canvasGroup.Interactable, canvasGroup.BlocksInput) = (takesInput, takesInput, takesInput);
    }
}

using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A bubble with an arrow that explains what it points at. The next touch anywhere closes it, and so does the way on by Tab.</summary>
public class PopupController : DIBehaviour
{
    private const float StepSeconds = 0.005f;

    /// <summary>Reference pixels that a bubble keeps from the window's sides.</summary>
    private const float EdgeDistance = 8;

    /// <summary>At which a step is one frame. Slower machines take larger steps.</summary>
    private const float UsualFrames = 60;

    public RectTransform? rectTransform;
    public CanvasGroup? canvasGroup;
    public Label? descriptionText;
    public Image? mainIcon;
    public RectTransform? arrow;

    /// <summary>For derived bubbles.</summary>
    public SceneObject? blocker;

    /// <summary>Distance from the anchor.</summary>
    public float offset = 30;

    /// <summary>Opacity won or lost with each usual step of a fade.</summary>
    public float speed = 0.05f;

    /// <summary>Raised with every step of a fade.</summary>
    public GameEvent OnShowStarted = new(), OnHideStarted = new();

    public GameEvent OnShowFinished = new(), OnHideFinished = new();

    protected PopupState state = PopupState.Hidden;
    protected bool isDestroy;
    private Routine? fade;

    /// <summary>What had the keys when it was there to be read.</summary>
    private SceneObject? reader;

    public bool IsShown => state == PopupState.Shown;

    /// <summary>The one that Escape closes before it does anything else.</summary>
    public static PopupController? FindShown(World world) => world.FindAll<PopupController>().FirstOrDefault(static bubble => bubble.IsShown);

    /// <summary>Fills a hidden bubble.</summary>
    public void Init(string text, Sprite? icon, PivotPosition pivotPosition, bool isDestroyAfterHide)
    {
        InitPopup(pivotPosition, isDestroyAfterHide);
        descriptionText.Write(text);
        if (!mainIcon.Exists())
            return;
        mainIcon.Sprite = icon;
        mainIcon.Owner.SetActive(icon.Exists());
    }

    public virtual void InitPopup(PivotPosition pivotPosition, bool isDestroyAfterHide)
    {
        state = PopupState.Hidden;
        rectTransform ??= (RectTransform)Transform;
        SetAlpha(0);
        SetPositionByPivot(pivotPosition);
        isDestroy = isDestroyAfterHide;
    }

    public void Show()
    {
        if (state != PopupState.Hidden)
            return;
        state = PopupState.Shown;
        var pointer = World.Module<PointerModule>();
        if (Owner.GetInChildren<Selectable>() is not null)
            pointer.Focus(Owner);
        reader = pointer.Focused;
        Fade(FadeIn());
    }

    public virtual void OnFingerDown(Finger finger) => Hide();

    public void OnFingerTab(Finger finger) => Hide();

    public virtual void Hide()
    {
        if (state != PopupState.Shown)
            return;
        state = PopupState.Hidden;
        Fade(FadeOut());
    }

    public void SetPositionByPivot(PivotPosition position)
    {
        var rect = rectTransform ?? (RectTransform)Transform;
        (Vector2 Pivot, Vector2 Way, float? Turn) place = position switch
        {
            PivotPosition.TopLeft => (new(0, 1), new(1, -1), -45),
            PivotPosition.TopCenter => (new(0.5f, 1), new(0, -1), -90),
            PivotPosition.TopRight => (new(1, 1), new(-1, -1), -135),
            PivotPosition.MidLeft => (new(0, 0.5f), new(1, 0), 0),
            PivotPosition.MidCenter => (new(0.5f, 0.5f), Vector2.Zero, null),
            PivotPosition.MidRight => (new(1, 0.5f), new(-1, 0), -180),
            PivotPosition.BottomLeft => (new(0, 0), new(1, 1), -315),
            PivotPosition.BottomCenter => (new(0.5f, 0), new(0, 1), -270),
            PivotPosition.BottomRight => (new(1, 0), new(-1, 1), -225),
            _ => (rect.Pivot, Vector2.Zero, null),
        };
        rect.Pivot = place.Pivot;
        if (arrow.Exists())
        {
            arrow.Owner.SetActive(position != PivotPosition.MidCenter);
            arrow.Pivot = new Vector2(0, 0.5f);
            arrow.AnchorMin = arrow.AnchorMax = place.Pivot;
            if (place.Turn is { } degrees)
                RotateArrow(degrees);
        }
        StartRoutine(Place(place.Way * offset));
    }

    /// <param name="rotation">Degrees, to the left.</param>
    public void RotateArrow(float rotation)
    {
        if (arrow.Exists())
            arrow.LocalAngles = new Vector3(0, 0, rotation);
    }

    protected override void OnFrame()
    {
        var focused = World.Module<PointerModule>().Focused;
        if (IsShown && focused != reader && focused.Exists() && !focused.Transform.IsBelow(Transform))
            Hide();
    }

    /// <summary>Closes at once when its screen is hidden: no fade would run then, and no touch would reach it.</summary>
    protected override void OnDisable()
    {
        if (this.Exists() && fade is not null)
            FinishHide();
    }

    protected override void OnDestroy()
    {
        ListenToFingers(false);
        base.OnDestroy();
    }

    /// <summary>Turns round where the opacity stands.</summary>
    private void Fade(IEnumerator steps)
    {
        fade?.Stop();
        fade = StartRoutine(steps);
    }

    /// <summary>Once the layout has settled, which would move it again.</summary>
    private IEnumerator Place(Vector2 from)
    {
        yield return Wait.FrameEnd;
        if (arrow.Exists())
            arrow.AnchoredPosition = Vector2.Zero;
        rectTransform!.LocalPosition = new Vector3(from, 0);
        StayInWindow(rectTransform);
    }

    /// <summary>Moves aside where the window ends. The arrow still points at the anchor.</summary>
    private void StayInWindow(RectTransform rect)
    {
        var (left, right) = (rect.ToWorld(new Vector3(rect.Min, 0)).X, rect.ToWorld(new Vector3(rect.Max, 0)).X);
        var end = World.Module<CameraModule>().ScreenSize.X - EdgeDistance;
        var shift = left < EdgeDistance ? EdgeDistance - left : Math.Min(0, end - right);
        if (shift == 0)
            return;
        rect.Position += new Vector3(shift, 0, 0);
        if (arrow.Exists())
            arrow.Position -= new Vector3(shift, 0, 0);
    }

    private IEnumerator FadeIn()
    {
        while (true)
        {
            yield return Wait.Seconds(StepSeconds);
            OnShowStarted.Invoke();
            SetAlpha(Alpha + Step);
            if (Alpha < 1)
                continue;
            ListenToFingers(true);
            OnShowFinished.Invoke();
            yield break;
        }
    }

    private IEnumerator FadeOut()
    {
        while (true)
        {
            yield return Wait.Seconds(StepSeconds);
            OnHideStarted.Invoke();
            SetAlpha(Alpha - Step);
            if (Alpha > 0)
                continue;
            FinishHide();
            yield break;
        }
    }

    private void FinishHide()
    {
        (state, fade) = (PopupState.Hidden, null);
        SetAlpha(0);
        ListenToFingers(false);
        OnHideFinished.Invoke();
        if (isDestroy)
            Owner.Destroy();
    }

    private float Step => speed * Math.Max(1, World.Clock.Delta * UsualFrames);

    private float Alpha => canvasGroup.Exists() ? canvasGroup.Alpha : state == PopupState.Shown ? 1 : 0;

    private void SetAlpha(float alpha)
    {
        if (canvasGroup.Exists())
            canvasGroup.Alpha = alpha;
    }

    private void ListenToFingers(bool listens)
    {
        var input = World.Module<InputModule>();
        input.FingerTap -= OnFingerTab;
        input.FingerDown -= OnFingerDown;
        if (!listens)
            return;
        input.FingerTap += OnFingerTab;
        input.FingerDown += OnFingerDown;
    }
}

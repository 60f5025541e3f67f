using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>A toast: tells something in passing, goes by itself, and can be pushed aside. A template may leave out any part.</summary>
public sealed class NotificationDialog : BaseViewController
{
    public Label? titleTextField;
    public Label? bodyTextField;
    public Image? icon;
    public SceneObject? positiveButtonContainer;
    public Label? positiveButtonText;

    /// <summary>Takes clicks and drags anywhere on the toast.</summary>
    public PointerEvents? eventTrigger;

    /// <summary>Seconds.</summary>
    public float lifetime = 4;

    /// <summary>Seconds for a toast with a question: the player may be busy and needs time to get to its button.</summary>
    public float askingLifetime = 4;

    /// <summary>The scene in which it asks or has asked. In another one the answer would come too late.</summary>
    private string? scene;

    private bool hasQuestion;

    private Func<bool>? isOpen;
    private NotificationCloseHandler? _closeDelegate;
    private object? _payload;
    private bool isAnswered;
    private bool isDiying;
    private bool isDrag;
    private float currentTime;
    private float offset;
    private float startPosX;

    /// <summary>Its button can still be clicked.</summary>
    public bool IsAsking => hasQuestion && !isAnswered;

    /// <inheritdoc cref="ShowNotificationParams.Sender"/>
    public string? Sender { get; private set; }

    /// <summary>The other buttons do nothing: nobody accepts by them.</summary>
    public override void SetButtonListeners() => eventTrigger?.OnClick.Add(pointer =>
    {
        if (pointer.Button == MouseButton.Left)
            OnPositiveClick();
    });

    public NotificationDialog SetSender(string? sender)
    {
        Sender = sender;
        return this;
    }

    public NotificationDialog SetType(NotificationDialogType type)
    {
        positiveButtonContainer.SafeSetActive(type == NotificationDialogType.Ok);
        hasQuestion = type == NotificationDialogType.Ok;
        if (hasQuestion)
            scene = World.ActiveScene.Name;
        return this;
    }

    public NotificationDialog SetTitle(string? title)
    {
        titleTextField.Write(title);
        return this;
    }

    public NotificationDialog SetTitleAlignment(TextAlignment alignment)
    {
        if (titleTextField.Exists())
            titleTextField.Alignment = alignment;
        return this;
    }

    public NotificationDialog SetBody(string? body)
    {
        bodyTextField.Write(body);
        return this;
    }

    public NotificationDialog SetBodyAlignment(TextAlignment alignment)
    {
        if (bodyTextField.Exists())
            bodyTextField.Alignment = alignment;
        return this;
    }

    public NotificationDialog SetPayload(object? payload)
    {
        _payload = payload;
        return this;
    }

    public NotificationDialog SetCloseDelegate(NotificationCloseHandler? closeDelegate)
    {
        _closeDelegate = closeDelegate;
        return this;
    }

    public NotificationDialog SetButtonText(string? text)
    {
        positiveButtonText.Write(text);
        return this;
    }

    public NotificationDialog SetIcon(Sprite? sprite)
    {
        if (icon.Exists())
        {
            icon.Sprite = sprite;
            icon.Owner.SetActive(sprite.Exists());
        }
        return this;
    }

    /// <inheritdoc cref="ShowNotificationParams.IsOpen" path="/summary"/>
    public NotificationDialog SetOpen(Func<bool>? isOpen)
    {
        this.isOpen = isOpen;
        return this;
    }

    public void OnPositiveClick() => Answer(NotificationCloseResult.Positive);

    public void OnNegativeClick() => Answer(NotificationCloseResult.Negative);

    public override void OnShroudClicked() { }

    public void CloseNotification() => CloseItself(instant: true);

    public void CloseNotificationWithDelay() => CloseItself();

    public void OnBeginDrag()
    {
        if (isAnswered || Input.Fingers is not [var finger, ..])
            return;
        isDrag = true;
        offset = Transform.Position.X - finger.Position.X;
        startPosX = Transform.LocalPosition.X;
    }

    public void OnDrag()
    {
        if (!isDrag || Input.Fingers is not [var finger, ..])
            return;
        Transform.Position = Transform.Position with { X = finger.Position.X + offset };
        if (canvasGroup.Exists())
            canvasGroup.Alpha = startPosX == 0 ? 1 : 1 - 2 * MathF.Abs((startPosX - Transform.LocalPosition.X) / startPosX);
    }

    public void OnEndDrag()
    {
        if (!isDrag)
            return;
        isDrag = false;
        if (MathF.Abs(Transform.LocalPosition.X - startPosX) > ((RectTransform)Transform).Size.X / 2)
        {
            isAnswered = true;
            CloseNotification();
            return;
        }
        Transform.LocalPosition = Transform.LocalPosition with { X = startPosX };
        if (canvasGroup.Exists())
            canvasGroup.Alpha = 1;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        UISoundType.NotificationSound.Play();
    }

    protected override void OnFrame()
    {
        if (isDrag || isDiying || isAnswered)
            return;
        currentTime += World.Clock.Delta;
        if (hasQuestion && isOpen?.Invoke() == false)
            EndQuestion();
        var goesOn = hasQuestion ? currentTime < askingLifetime : isOpen?.Invoke() ?? currentTime < lifetime;
        if (goesOn && (scene is null || scene == World.ActiveScene.Name))
            return;
        isDiying = true;
        OnNegativeClick();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        isDrag = false;
    }

    /// <summary>
    /// The words stay as long as any others. Somebody whose questions were over at once would otherwise have the next one shown at once.
    /// </summary>
    private void EndQuestion()
    {
        hasQuestion = false;
        isOpen = null;
        positiveButtonContainer.SafeSetActive(false);
        _closeDelegate?.Invoke(NotificationCloseResult.Negative, _payload);
        _closeDelegate = null;
    }

    /// <summary>Once: a tapped toast still lives while it fades.</summary>
    private void Answer(NotificationCloseResult result)
    {
        if (isDrag || isAnswered)
            return;
        isAnswered = true;
        UISoundType.DefaultButtonClick.Play();
        try
        {
            _closeDelegate?.Invoke(result, _payload);
        }
        finally
        {
            CloseNotificationWithDelay();
        }
    }
}

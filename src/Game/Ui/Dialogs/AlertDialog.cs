using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Tells or asks something in words that are already in the player's language. A template may leave out any part.</summary>
public sealed class AlertDialog : BaseViewController
{
    public Label? titleTextField;
    public Label? bodyTextField;
    public Label? tipTextField;
    public Button? positiveButton;
    public SceneObject? positiveButtonContainer;
    public Label? positiveButtonText;
    public Image? positiveButtonLine;
    public Button? negativeButton;
    public SceneObject? negativeButtonContainer;
    public Label? negativeButtonText;
    public Button? singleOkButton;
    public SceneObject? singleOkButtonContainer;
    public Label? singleOkButtonText;

    /// <summary>Of a yes that takes away what nobody can bring back, and of its edge.</summary>
    public Color dangerColor, dangerLineColor;

    public Image? picture;

    /// <summary>Behind the picture.</summary>
    public Image? pictureLight;

    /// <summary>Turns while there is nothing to do but wait.</summary>
    public SceneObject? wheel;

    private AlertDialogType _type;
    private AlertCloseHandler? _closeDelegate;
    private object? _payload;
    private bool isAnswered;

    public override void SetButtonListeners()
    {
        singleOkButton?.OnClick.Add(OnPositiveClick);
        positiveButton?.OnClick.Add(OnPositiveClick);
        negativeButton?.OnClick.Add(OnNegativeClick);
    }

    public AlertDialog SetType(AlertDialogType type)
    {
        if (!Enum.IsDefined(type))
        {
            Log.Error($"Not implemented alert dialog type: {type}");
            return this;
        }
        _type = type;
        positiveButtonContainer.SafeSetActive(type == AlertDialogType.YesNo);
        negativeButtonContainer.SafeSetActive(type == AlertDialogType.YesNo);
        singleOkButtonContainer.SafeSetActive(type == AlertDialogType.Ok);
        wheel.SafeSetActive(type == AlertDialogType.None);
        return this;
    }

    public AlertDialog SetTitle(string? title)
    {
        titleTextField.Write(title);
        return this;
    }

    public AlertDialog SetTitleAlignment(TextAlignment alignment)
    {
        if (titleTextField.Exists())
            titleTextField.Alignment = alignment;
        return this;
    }

    public AlertDialog SetBody(string? body)
    {
        bodyTextField.Write(body);
        return this;
    }

    public AlertDialog SetBodyAlignment(TextAlignment alignment)
    {
        if (bodyTextField.Exists())
            bodyTextField.Alignment = alignment;
        return this;
    }

    public AlertDialog SetTip(string? tip)
    {
        tipTextField.Write(tip);
        tipTextField.SafeGetSceneObject().SafeSetActive(!string.IsNullOrEmpty(tip));
        return this;
    }

    /// <param name="sprite">Null for none.</param>
    /// <param name="light">Its opacity is the light's own.</param>
    /// <param name="item">Null when the picture shows none.</param>
    public AlertDialog SetPicture(Sprite? sprite, Color light, ItemRecord? item)
    {
        var isDrawn = pictureLight?.Owner.GetInChildren<IItemPicture>(evenInactive: true)?.ShowItem(item) == true;
        picture.SafeGetSceneObject().SafeSetActive(!isDrawn);
        picture?.Sprite = sprite;
        pictureLight?.Color = light with { A = pictureLight.Color.A };
        pictureLight.SafeGetSceneObject().SafeSetActive(sprite is not null);
        return this;
    }

    public AlertDialog SetPayload(object? payload)
    {
        _payload = payload;
        return this;
    }

    public AlertDialog SetCloseDelegate(AlertCloseHandler? closeDelegate)
    {
        _closeDelegate = closeDelegate;
        return this;
    }

    public AlertDialog SetButtonsText(string? positive, string? negative)
    {
        singleOkButtonText.Write(positive);
        positiveButtonText.Write(positive);
        negativeButtonText.Write(negative);
        return this;
    }

    /// <summary>The yes warns, where it otherwise shines as what most players want.</summary>
    public AlertDialog SetDanger(bool isDangerous)
    {
        if (!isDangerous)
            return this;
        positiveButtonContainer?.Get<Image>()?.Color = dangerColor;
        positiveButtonLine?.Color = dangerLineColor;
        positiveButtonText?.Color = Color.White;
        return this;
    }

    public void OnPositiveClick() => Answer(AlertCloseResult.Positive);

    public void OnNegativeClick() => Answer(AlertCloseResult.Negative);

    public override void OnShroudClicked()
    {
        // An alert that only asks the player to wait is closed by the code that opened it.
        if (_type != AlertDialogType.None)
            OnNegativeClick();
    }

    /// <summary>A question isn't answered by a key that was meant for something else.</summary>
    public override void OnEnter()
    {
        if (_type == AlertDialogType.Ok)
            OnPositiveClick();
    }

    public void CloseAlert()
    {
        CloseItself();
        Dispatch(NotificationType.CloseAlert);
    }

    /// <summary>Only the first answer counts: the buttons stay alive while the dialog fades.</summary>
    private void Answer(AlertCloseResult result)
    {
        if (isAnswered)
            return;
        isAnswered = true;
        UISoundType.DefaultButtonClick.Play();
        try
        {
            _closeDelegate?.Invoke(result, _payload);
        }
        finally
        {
            // An error there would leave the player behind dead buttons.
            CloseAlert();
        }
    }
}

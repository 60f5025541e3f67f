using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Says that a currency is short, and offers some. The code that opened it does the buying.</summary>
public sealed class ResourceAlertDialog : BaseViewController
{
    /// <summary>
    /// Seconds in which clicks are ignored: a double click on what opened this could hit the button that has appeared under the pointer.
    /// </summary>
    private const double DoubleClick = 0.6;

    public Label? bodyTextField, noteText;
    public Button? button;
    public Label? priceText;
    public Image? priceIcon;
    public RectTransform? productContainer;
    public ProductView? productPrefab;

    private AlertCloseHandler? _closeDelegate;
    private object? _payload;
    private bool isAnswered;
    private double openedAt;

    public override void SetButtonListeners()
    {
        openedAt = Time.RealNow;
        button?.OnClick.Add(OnButtonClick);
    }

    public ResourceAlertDialog SetBody(string? body)
    {
        bodyTextField.Write(body);
        return this;
    }

    public ResourceAlertDialog SetPayload(object? payload)
    {
        _payload = payload;
        return this;
    }

    public ResourceAlertDialog SetCloseDelegate(AlertCloseHandler? closeDelegate)
    {
        _closeDelegate = closeDelegate;
        return this;
    }

    public ResourceAlertDialog SetPrice(ResourcePack? pack)
    {
        if (!button.Exists() || pack is null)
            return this;
        var isRealMoney = pack.type == MoneyType.None;
        var color = ResourcesConfigs.Instance.GetColorByType(isRealMoney ? MoneyType.HardCurrency : pack.type);
        if (priceIcon.Exists())
        {
            priceIcon.Owner.SetActive(!isRealMoney);
            priceIcon.Sprite = ResourcesConfigs.Instance.GetIconByType(pack.type);
            priceIcon.Color = color;
        }
        if (priceText.Exists())
        {
            priceText.Text = isRealMoney ? pack.price : pack.count.ToString(CultureInfo.InvariantCulture);
            priceText.Color = color;
            priceText.Alignment = isRealMoney ? TextAlignment.Midline : TextAlignment.MidlineLeft;
        }
        return this;
    }

    public ResourceAlertDialog SetProductItem(ResourceProductSettings? product)
    {
        if (product is not null && productPrefab.Exists())
            productPrefab.Copy(productContainer).Init(product);
        return this;
    }

    public ResourceAlertDialog SetNote(string? note)
    {
        noteText.Write(note);
        noteText?.Owner.SetActive(note is not null);
        return this;
    }

    public void OnPositiveClick() => Answer(AlertCloseResult.Positive);

    public override void OnShroudClicked() => Answer(AlertCloseResult.Negative);

    public void CloseAlert()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseItself();
        Dispatch(NotificationType.CloseAlert);
    }

    private void OnButtonClick()
    {
        if (Time.RealNow - openedAt >= DoubleClick)
            OnPositiveClick();
    }

    /// <summary>Only the first answer counts, or a second click while the dialog fades would buy twice.</summary>
    private void Answer(AlertCloseResult result)
    {
        if (isAnswered)
            return;
        isAnswered = true;
        try
        {
            _closeDelegate?.Invoke(result, _payload);
        }
        finally
        {
            CloseAlert();
        }
    }
}

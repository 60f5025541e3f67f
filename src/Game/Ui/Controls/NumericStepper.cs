using System.Globalization;
using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>A whole number with a button for less and one for more.</summary>
public sealed class NumericStepper : Component
{
    public Button? DownNumberButton;
    public Button? UpNumberButton;
    public int MaxValue = 100;
    public int MinValue;
    public GameEvent OnValueChanged = new();
    public int Step = 1;
    public string Suffix = "";
    public int Value;
    public Label? ValueText;

    private bool isBound;

    public void OnUpNumberButtonClick() => SetValue(Math.Min(Value + Step, MaxValue));

    public void OnDownNumberButtonClick() => SetValue(Math.Max(Value - Step, MinValue));

    /// <summary>Shows the value and tells that it changed.</summary>
    public void OnUpdate()
    {
        ValueText.Write(Value.ToString(CultureInfo.InvariantCulture) + Suffix);
        OnValueChanged.Invoke();
    }

    protected override void OnEnable()
    {
        if (isBound)
            return;
        isBound = true;
        OnUpdate();
        UpNumberButton?.OnClick.Add(OnUpNumberButtonClick);
        DownNumberButton?.OnClick.Add(OnDownNumberButtonClick);
    }

    private void SetValue(int value)
    {
        if (value == Value)
            return;
        Value = value;
        OnUpdate();
    }
}

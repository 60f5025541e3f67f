using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>A slider over a few shares of the full resolution. Chosen is only what it is let go at.</summary>
public sealed class VideoSettingsResolutionSliderItem : Component
{
    /// <summary>Ascending.</summary>
    public float[] values = [];

    public Slider? slider;
    public Label? value_label;

    public GameEvent<float> ChangeEvent { get; } = new();

    public float MinValue => values[0];

    public float MaxValue => values[^1];

    public float Value => values[Math.Clamp((int)(slider?.Value ?? 0), 0, values.Length - 1)];

    public void SetValue(float value)
    {
        if (slider is not null)
            slider.Value = Array.IndexOf(values, value);
        ShowValue();
    }

    protected override void OnCreate()
    {
        slider ??= Get<Slider>();
        slider?.OnChange.Add(_ => ShowValue());
        slider?.OnRelease.Add(() => ChangeEvent.Invoke(Value));
    }

    private void ShowValue() => value_label.Write((Value * 100).ToString("0", CultureInfo.InvariantCulture) + "%");
}

using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>A number of a character that rises and falls between two bounds, such as health.</summary>
public sealed class Attribute(SceneObject character, AttributeSetting setting)
{
    /// <summary>Raised on the character whose attribute has changed.</summary>
    public static readonly NamedEvent<Action<Attribute>> UpdateValueEvent = new("OnAttributeUpdateValue");

    private Routine? autoUpdate;

    public string Name => setting.Name;

    public float MinValue => setting.MinValue;

    public float MaxValue { get; private set; } = setting.MaxValue;

    /// <summary>Tells each change to the character, as <see cref="UpdateValueEvent"/> with itself.</summary>
    public float Value
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            NamedEvents.Execute(character, UpdateValueEvent, this);
        }
    } = setting.StartValue;

    /// <summary>What a reset restores.</summary>
    public float StartValue { get; private set; } = setting.StartValue;

    /// <summary>What the template gives for <see cref="StartValue"/>.</summary>
    public float TemplateStartValue => setting.StartValue;

    /// <summary>What the template gives for <see cref="MaxValue"/>.</summary>
    public float TemplateMaxValue => setting.MaxValue;

    /// <summary>How much can still be taken from it.</summary>
    public float Left => Math.Max(0, Value - MinValue);

    private float Bound => setting.AutoUpdateValueType == AutoUpdateValueType.Increase ? MaxValue : MinValue;

    /// <summary>Changes what a life begins with. The value is kept between the bounds.</summary>
    public void Begin(float startValue, float value, float maxValue)
    {
        (StartValue, MaxValue) = (startValue, Math.Max(MinValue, maxValue));
        Value = Math.Clamp(value, MinValue, MaxValue);
        ScheduleAutoUpdate();
    }

    /// <summary>Back to the start value.</summary>
    public void ResetValue() => Begin(StartValue, StartValue, MaxValue);

    public void CancelAutoUpdate()
    {
        autoUpdate?.Stop();
        autoUpdate = null;
    }

    private void ScheduleAutoUpdate()
    {
        CancelAutoUpdate();
        if (setting.AutoUpdateValueType != AutoUpdateValueType.None && Value != Bound)
            autoUpdate = Scheduler.After(setting.AutoUpdateStartDelay, Step);
    }

    private void Step()
    {
        var step = setting.AutoUpdateValueType == AutoUpdateValueType.Increase ? setting.AutoUpdateAmount : -setting.AutoUpdateAmount;
        Value = Math.Clamp(Value + step, MinValue, MaxValue);
        autoUpdate = Value == Bound ? null : Scheduler.After(setting.AutoUpdateInterval, Step);
    }
}

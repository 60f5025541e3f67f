namespace Sixfold.Game.Core;

/// <summary>Moves a value of the camera's material to a target.</summary>
public sealed class ChangeCameraRenderMaterialValueParams : NotificationParams
{
    public string ValueName { get; private init; } = "";

    /// <summary>A boxed float.</summary>
    public object? Value { get; private init; }

    /// <summary>Seconds until the target is reached.</summary>
    public float Time { get; private init; }

    public object? ExtraData { get; private init; }

    public static ChangeCameraRenderMaterialValueParams Create(string valueName, object? value, float time, object? extraData = null) =>
        new() { ValueName = valueName, Value = value, Time = time, ExtraData = extraData };

    public override string ToString() => FormattableString.Invariant($"[ChangeCameraRenderMaterialValueParams] {ValueName}, {Value}");
}

namespace Sixfold.Game.Data;

/// <summary>A change that the operator makes to one value.</summary>
public class UpdateValue<T>
{
    public T value = default!;
    public UpdateUserData.UpdateValueType updateType;

    /// <summary>Without it the old value stays.</summary>
    public bool enabled;
}

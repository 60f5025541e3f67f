namespace Sixfold.Game.Data;

public class IntValue : UpdateValue<int>
{
    public int GetUpdatedValue(int oldValue) => (enabled, updateType) switch
    {
        (true, UpdateUserData.UpdateValueType.Append) => (int)Math.Clamp((long)oldValue + value, int.MinValue, int.MaxValue),
        (true, UpdateUserData.UpdateValueType.Assign) => value,
        _ => oldValue,
    };
}

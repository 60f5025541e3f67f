namespace Sixfold.Game.Data;

public sealed class StringValue : UpdateValue<string>
{
    public StringValue()
    {
        value = "";
        updateType = UpdateUserData.UpdateValueType.Assign;
    }

    public string GetUpdatedValue(string oldValue) => (enabled, updateType) switch
    {
        (true, UpdateUserData.UpdateValueType.Append) => oldValue + value,
        (true, UpdateUserData.UpdateValueType.Assign) => value,
        _ => oldValue,
    };
}

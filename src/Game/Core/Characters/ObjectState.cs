namespace Sixfold.Game.Core;

/// <summary>What a component's members are while its object is in a state, such as the zoom while aiming.</summary>
public sealed class ObjectState
{
    public string name = "";

    public List<ObjectStateValue> values = [];
}

/// <summary>A member's name and its value as content writes it.</summary>
public sealed class ObjectStateValue
{
    public string member = "";
    public string value = "";
}

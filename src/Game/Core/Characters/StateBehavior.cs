using System.Reflection;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>A component of a character, item or camera whose values change with the states of its object.</summary>
public abstract class StateBehavior : DIPhotonPoolableBehaviour
{
    /// <summary>Where several are on and touch one member, the last of the list decides.</summary>
    public List<ObjectState> states = [];

    private readonly List<string> statesOn = [];

    /// <summary>What members were before a state took them over.</summary>
    private readonly Dictionary<string, object?> ownValues = [];

    /// <summary>Switches a state on or off for all components of the object.</summary>
    public static void SetState(SceneObject thing, string name, bool isOn)
    {
        var components = thing.Components;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is StateBehavior part)
                part.SetState(name, isOn);
    }

    public bool IsStateOn(string name) => statesOn.Contains(name);

    public void SetState(string name, bool isOn)
    {
        if (IsStateOn(name) == isOn)
            return;
        if (isOn)
            statesOn.Add(name);
        else
            statesOn.Remove(name);
        ApplyStates();
        OnStatesChanged();
    }

    public override void PoolDispose()
    {
        statesOn.Clear();
        ApplyStates();
        base.PoolDispose();
    }

    protected virtual void OnStatesChanged() { }

    private void ApplyStates()
    {
        foreach (var (member, value) in ownValues)
            MemberOf(member).Set(value);
        foreach (var state in states)
        {
            if (!IsStateOn(state.name))
                continue;
            foreach (var preset in state.values)
            {
                var (type, value, set) = MemberOf(preset.member);
                ownValues.TryAdd(preset.member, value);
                set(ValueText.Parse(preset.value, type));
            }
        }
        if (statesOn.Count == 0)
            ownValues.Clear();
    }

    private (Type Type, object? Value, Action<object?> Set) MemberOf(string name)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (var type = GetType(); type is not null; type = type.BaseType)
        {
            if (type.GetField(name, own) is { } field)
                return (field.FieldType, field.GetValue(this), value => field.SetValue(this, value));
            if (type.GetProperty(name, own) is { CanRead: true, CanWrite: true } property)
                return (property.PropertyType, property.GetValue(this), value => property.SetValue(this, value));
        }
        throw new ContentException($"{GetType().Name} has no member {name} for a state to change.");
    }
}

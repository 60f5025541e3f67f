using System.Numerics;

namespace Sixfold.Engine;

/// <summary>Writes a number into a field of an object, or into one part of a vector or colour.</summary>
internal sealed class FieldSetter
{
    private readonly SceneObject target;
    private readonly Place place;
    private readonly Component? component;
    private readonly AuthoredMember? member;
    private readonly int axis = -1;

    private enum Place { Member, Position, Rotation, Scale, Active }

    /// <summary>Throws with the field's name when there is none.</summary>
    public FieldSetter(SceneObject target, string field)
    {
        this.target = target;
        var words = field.Split('.');
        if (words.Length > 1 && words[^1] is { Length: 1 } last && "xyzwrgba".IndexOf(last[0]) is >= 0 and var letter)
            (axis, words) = (letter & 3, words[..^1]);
        place = words[0] switch
        {
            "position" => Place.Position,
            "rotation" => Place.Rotation,
            "scale" => Place.Scale,
            "active" => Place.Active,
            _ => Place.Member,
        };
        if (place != Place.Member)
            return;
        foreach (var candidate in target.ComponentList)
        {
            if (words.Length > 1 && candidate.GetType().Name != words[0])
                continue;
            if (AuthoredMember.Find(candidate.GetType(), words[^1]) is not { } found)
                continue;
            (component, member) = (candidate, found);
            return;
        }
        throw new ContentException($"{target.Name} has no field \"{field}\" to animate.");
    }

    public void Set(float value)
    {
        var transform = target.Transform;
        switch (place)
        {
            case Place.Position: transform.LocalPosition = With(transform.LocalPosition, value); break;
            case Place.Rotation: transform.LocalAngles = axis < 0 ? new Vector3(0, 0, value) : With(transform.LocalAngles, value); break;
            case Place.Scale: transform.LocalScale = With(transform.LocalScale, value); break;
            case Place.Active: target.SetActive(value > 0.5f); break;
            default: member!.Set(component!, Convert(value)); break;
        }
    }

    private object Convert(float value)
    {
        if (member!.Type == typeof(float))
            return value;
        if (member.Type == typeof(bool))
            return value > 0.5f;
        if (member.Type == typeof(int))
            return (int)MathF.Round(value);
        return member.Get(component!) switch
        {
            Vector2 two => axis < 0 ? new Vector2(value) : axis == 0 ? two with { X = value } : two with { Y = value },
            Vector3 three => With(three, value),
            Color color => axis switch { 0 => color with { R = value }, 1 => color with { G = value }, 2 => color with { B = value }, _ => color with { A = value } },
            _ => throw new ContentException($"{component!.GetType().Name}.{member.Name} is no number."),
        };
    }

    private Vector3 With(Vector3 old, float value) => axis switch
    {
        0 => old with { X = value },
        1 => old with { Y = value },
        2 => old with { Z = value },
        _ => new Vector3(value),
    };
}

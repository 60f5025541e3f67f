using System.Numerics;

namespace Sixfold.Game.Data;

/// <summary>A vector as it is written into texts.</summary>
public record struct SerializableVector3(float x, float y, float z)
{
    public static implicit operator Vector3(SerializableVector3 value) => new(value.x, value.y, value.z);

    public static implicit operator SerializableVector3(Vector3 value) => new(value.X, value.Y, value.Z);
}

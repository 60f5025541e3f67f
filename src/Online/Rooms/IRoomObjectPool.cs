using System.Numerics;

namespace Sixfold.Online.Rooms;

/// <summary>Makes the objects that a room asks for, on every client.</summary>
public interface IRoomObjectPool
{
    /// <summary>An inactive object, or null when the template is unknown.</summary>
    IRoomObject? Take(string template, Vector3 position, Quaternion rotation);

    /// <summary>Takes an object back, active or not. Its view is null by now.</summary>
    void Return(IRoomObject item);
}

using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.LinearMath;

namespace Sixfold.Engine;

/// <summary>The simulation's vectors and quaternions have the same layout as the system's.</summary>
internal static class JitterNumbers
{
    public static Vector3 ToSystem(this JVector v) => Unsafe.BitCast<JVector, Vector3>(v);

    public static JVector ToJitter(this Vector3 v) => Unsafe.BitCast<Vector3, JVector>(v);

    public static Quaternion ToSystem(this JQuaternion q) => Unsafe.BitCast<JQuaternion, Quaternion>(q);

    public static JQuaternion ToJitter(this Quaternion q) => Unsafe.BitCast<Quaternion, JQuaternion>(q);
}

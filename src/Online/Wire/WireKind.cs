namespace Sixfold.Online.Wire;

/// <summary>The kinds of value that properties, events and calls can carry. Numbers are part of the protocol.</summary>
internal enum WireKind : byte
{
    Null,
    False,
    True,
    Int,
    Float,
    String,
    IntArray,
    IntMap,
    ObjectArray,
    Vector3,
    Vector3Array,
}

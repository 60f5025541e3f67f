using System.Runtime.CompilerServices;

namespace Sixfold.Online.Movement;

/// <summary>Eight numbers in place, so that copying movement allocates nothing.</summary>
[InlineArray(Count)]
public struct MovementValues
{
    public const int Count = 8;

    private float first;
}

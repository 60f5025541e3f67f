using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Sixfold.Engine;

/// <summary>
/// Room for the hits of a cast on the caller's stack. A buffer that is kept would hold the scene of its last hits, with all its models,
/// long after that is gone.
/// </summary>
[InlineArray(Most)]
public struct RayHits
{
    private const int Most = 32;

    private RayHit first;

    /// <summary>The fewer are wanted, the sooner the cast is done; 32 at most.</summary>
    [UnscopedRef]
    public Span<RayHit> Take(int count) => ((Span<RayHit>)this)[..count];
}

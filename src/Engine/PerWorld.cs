namespace Sixfold.Engine;

/// <summary>
/// A static value of which every world has its own, so that several games fit into one process. Made when first asked for;
/// one that is disposable ends with its world.
/// </summary>
/// <param name="first">Makes what it begins with; without it, that is the type's default.</param>
public sealed class PerWorld<T>(Func<T>? first = null)
{
    private readonly int place = World.NextPlace();

    /// <summary>That of the current world.</summary>
    /// <exception cref="InvalidOperationException">No world lives on this thread.</exception>
    public ref T Value => ref ((Holder)(World.Current.GetValue(place) ?? Make())).Value;

    private Holder Make()
    {
        var made = new Holder { Value = first is null ? default! : first() };
        World.Current.SetValue(place, made);
        return made;
    }

    private sealed class Holder : IDisposable
    {
        public required T Value;

        public void Dispose() => (Value as IDisposable)?.Dispose();
    }
}

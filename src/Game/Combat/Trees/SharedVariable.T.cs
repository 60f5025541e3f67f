using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <inheritdoc/>
public sealed class SharedVariable<T> : SharedVariable
{
    private T written;

    public SharedVariable() : this(default!) { }

    public SharedVariable(T value) => Value = written = value;

    public T Value { get; set; }

    internal override void Reset() => Value = written;

    internal override void Read(string text)
    {
        // Objects are put in while the tree runs; a file knows none.
        if (text.Length > 0 || !typeof(EngineObject).IsAssignableFrom(typeof(T)))
            Value = written = (T)ValueText.Parse(text, typeof(T))!;
    }
}

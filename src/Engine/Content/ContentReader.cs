namespace Sixfold.Engine;

/// <summary>Turns files of certain endings into assets of one class. Named on that class by <see cref="ReadByAttribute"/>.</summary>
public abstract class ContentReader
{
    /// <summary>Lower case, with dot; the first that exists wins.</summary>
    public abstract IReadOnlyList<string> Endings { get; }

    /// <summary>The world has neither picture nor sound, so what only those need can be left out.</summary>
    protected internal bool IsHeadless { get; internal set; }

    /// <summary>The slow part. May run on another thread and touches nothing of the world.</summary>
    public abstract object Decode(ContentFile file);

    /// <summary>The part for the world's own thread.</summary>
    public abstract Asset Finish(object decoded, ContentFile file);
}

/// <summary>Names the reader of an asset class.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class ReadByAttribute(Type reader) : Attribute
{
    public Type Reader => reader;
}

namespace Sixfold.Game.Core;

/// <summary>One piece of work that reports when it is done. Only for whoever builds on the game, which itself uses routines.</summary>
public abstract class BaseCommand
{
    /// <summary>Raised with true on success.</summary>
    public event Action<bool>? Complete;

    public virtual void DispatchComplete(bool success) => Complete?.Invoke(success);

    public virtual void Execute() { }
}

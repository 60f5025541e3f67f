namespace Sixfold.Game.Core;

public interface IPoolSettings
{
    /// <summary>The player wants characters that cost less to draw.</summary>
    bool IsUseSimpleCharacter { get; }
}

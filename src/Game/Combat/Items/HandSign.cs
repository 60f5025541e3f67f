namespace Sixfold.Game.Combat;

/// <summary>What other clients are told of a character's hands.</summary>
internal enum HandSign
{
    Use = 0,
    Reload = 1,

    /// <summary>Sooner than a whole one takes.</summary>
    ReloadEnd = 2,
}

namespace Sixfold.Game.Core;

/// <summary>Something asked for what the program does not have.</summary>
public sealed class InjectionException(string message, Exception? inner = null) : Exception(message, inner);

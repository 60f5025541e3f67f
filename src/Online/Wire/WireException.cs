namespace Sixfold.Online.Wire;

/// <summary>The other side sent something that no honest client or server sends.</summary>
internal sealed class WireException(string message) : Exception(message);

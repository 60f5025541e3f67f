namespace Sixfold.Server;

/// <summary>The data folder was written by a newer server, which knows more than this one.</summary>
public sealed class NewerDataException(string message) : IOException(message);

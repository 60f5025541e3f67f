namespace Sixfold.Online.Backend;

/// <param name="SenderId">The player who sent it, checked by the server.</param>
/// <param name="Text">In the form that sender and receiver have agreed on.</param>
/// <param name="Data">Headers that travel along, as the sender set them.</param>
public sealed record PushMessage(string SenderId, string Text, IReadOnlyDictionary<string, string> Data, DateTime SentUtc);

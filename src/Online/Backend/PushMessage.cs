namespace Sixfold.Online.Backend;

/// <param name="SenderId">The player who sent it, checked by the server.</param>
/// <param name="Data">Headers that travel along, as the sender set them.</param>
public sealed record PushMessage(string SenderId, string Title, string Body, IReadOnlyDictionary<string, string> Data, DateTime SentUtc);

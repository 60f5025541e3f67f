using Sixfold.Online.Wire;

namespace Sixfold.Online.Chat;

/// <summary>What a client wants of a channel.</summary>
/// <param name="LastId">The last line it has; only later ones are wanted.</param>
internal sealed record ChatSubscription(string Channel, int History, bool PublishSubscribers, long LastId)
{
    public void Write(WireWriter writer) => writer.String(Channel).Count(History).Bool(PublishSubscribers).Long(LastId);

    public static ChatSubscription Read(ref WireReader reader) => new(reader.String(), reader.Count(), reader.Bool(), reader.Long());
}

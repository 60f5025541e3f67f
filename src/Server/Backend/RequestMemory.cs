namespace Sixfold.Server.Backend;

/// <summary>What requests under way hold of the server's memory: those of one client, and all together. Safe to call from any thread.</summary>
internal sealed class RequestMemory
{
    private const long MostOfOne = 8 * 1024 * 1024;
    private const long MostOfAll = 200 * 1024 * 1024;

    /// <summary>Of each request, also when all memory is given away: logins and profiles are shorter.</summary>
    private const long AlwaysGranted = 64 * 1024;

    private readonly Dictionary<string, (int Requests, long Bytes)> held = [];
    private long total;

    /// <param name="client">A player's id, or where a stranger calls from.</param>
    /// <param name="most">Requests that he may have under way at once.</param>
    /// <returns>Null when it is one too many. Else to be disposed at the request's end.</returns>
    public Share? Enter(string client, int most)
    {
        lock (held)
        {
            var (requests, bytes) = held.GetValueOrDefault(client);
            if (requests >= most)
                return null;

            held[client] = (requests + 1, bytes);
            return new Share(this, client);
        }
    }

    /// <summary>One request's part.</summary>
    public sealed class Share(RequestMemory memory, string client) : IDisposable
    {
        private long taken;

        /// <returns>False when it is too much.</returns>
        public bool TryTake(long size)
        {
            lock (memory.held)
            {
                var (requests, bytes) = memory.held[client];
                if (bytes + size > MostOfOne || (taken + size > AlwaysGranted && memory.total + size > MostOfAll))
                    return false;

                memory.held[client] = (requests, bytes + size);
                memory.total += size;
                taken += size;
                return true;
            }
        }

        public void Dispose()
        {
            lock (memory.held)
            {
                var (requests, bytes) = memory.held[client];
                memory.total -= taken;
                if (requests == 1)
                    memory.held.Remove(client);
                else
                    memory.held[client] = (requests - 1, bytes - taken);
            }
        }
    }
}

namespace Sixfold.Server.Backend;

/// <summary>
/// How much of the server's memory requests take: those of one client, those from one address, and all together. Safe to call from any thread.
/// </summary>
internal sealed class RequestMemory
{
    private const long MostOfOne = 8 * 1024 * 1024;
    private const long MostOfHome = 32 * 1024 * 1024;
    private const long MostOfAll = 200 * 1024 * 1024;

    /// <summary>Bytes that each request gets even when the memory is used up: enough for a login or a profile.</summary>
    private const long AlwaysGranted = 64 * 1024;

    private readonly Dictionary<string, (int Requests, long Bytes)> held = [];

    /// <summary>By the address that the requests come from.</summary>
    private readonly Dictionary<string, long> heldByHome = [];
    private long total;

    /// <param name="client">A player's id, or the address of a client without a session.</param>
    /// <param name="home">The client's address.</param>
    /// <param name="most">How many requests the client may have under way at once.</param>
    /// <returns>Null when the client has too many requests. Otherwise dispose it when the request ends.</returns>
    public Share? Enter(string client, string home, int most)
    {
        lock (held)
        {
            var (requests, bytes) = held.GetValueOrDefault(client);
            if (requests >= most)
                return null;

            held[client] = (requests + 1, bytes);
            return new Share(this, client, home);
        }
    }

    /// <summary>The memory of one request.</summary>
    public sealed class Share(RequestMemory memory, string client, string home) : IDisposable
    {
        private long taken;

        /// <returns>False when it is too much.</returns>
        public bool TryTake(long size)
        {
            lock (memory.held)
            {
                var (requests, bytes) = memory.held[client];
                var ofHome = memory.heldByHome.GetValueOrDefault(home) + size;
                if (bytes + size > MostOfOne || (taken + size > AlwaysGranted && (ofHome > MostOfHome || memory.total + size > MostOfAll)))
                    return false;

                memory.heldByHome[home] = ofHome;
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
                var ofHome = memory.heldByHome.GetValueOrDefault(home) - taken;
                if (ofHome > 0)
                    memory.heldByHome[home] = ofHome;
                else
                    memory.heldByHome.Remove(home);

                if (requests == 1)
                    memory.held.Remove(client);
                else
                    memory.held[client] = (requests - 1, bytes - taken);
            }
        }
    }
}

using System.Net;
using Sixfold.Online.Backend;
using Sixfold.Online.Wire;
using Sixfold.Server.Backend;

namespace Sixfold.Server.Tests;

/// <summary>The player backend without a network, so that requests can come from any address.</summary>
internal sealed class LoneBackend : IDisposable
{
    private const string Fingerprint = "AB";

    private readonly BackendStore store;
    private readonly BackendApi api;

    public LoneBackend(string folder, Action<string>? log = null)
    {
        File = Path.Combine(Directory.CreateDirectory(folder).FullName, "backend.db");
        store = new BackendStore(File, log ?? (static _ => { }));
        api = new BackendApi(store, new Secrets(new byte[Secrets.KeySize]), Fingerprint, Path.Combine(folder, "title.json"));
    }

    public string File { get; }

    public void Limit(long room) => store.Limit(room);

    /// <param name="text">Which of the answer's texts is wanted, from 0.</param>
    /// <returns>The answer's code, 0 when it is fine, and that text.</returns>
    public (int Code, string Text) Ask(string from, string? session, Action<WireWriter> write, int text = 0)
    {
        var (request, answer) = (new WireWriter(), new WireWriter());
        write(request);
        try
        {
            api.Handle(session, IPAddress.Parse(from), request.Written, answer, static _ => { });
            var reader = new WireReader(answer.Written);
            for (; text > 0; text--)
                reader.String();

            return (0, reader.Rest.IsEmpty ? "" : reader.String());
        }
        catch (BackendException exception)
        {
            return ((int)exception.Code, exception.Message);
        }
    }

    /// <returns>A session.</returns>
    public string LogIn(string from, string device)
    {
        var (code, session) = TryLogIn(from, device);
        Assert.True(code == 0, session);
        return session;
    }

    public (int Code, string Text) TryLogIn(string from, string device)
    {
        var key = TestServer.Device(device);
        var challenge = Ask(from, null, request => request.Begin((byte)BackendOperation.GetChallenge)).Text;
        var signature = key.Sign(BackendClient.LoginPurpose, challenge, Fingerprint);
        return Ask(from, null, request => request.Begin((byte)BackendOperation.LoginWithDevice).Block(key.PublicHalf).String(challenge).Block(signature).Bool(true));
    }

    public int Store(string from, string session, string key, int size) =>
        Ask(from, session, request => request.Begin((byte)BackendOperation.SetUserData).String(key).String(new string('x', size)).Bool(false)).Code;

    /// <returns>The answer's code, and the code that proves the identity.</returns>
    public (int Code, string Text) SignIn(string from, string? session, string password) =>
        Ask(from, session, request => request.Begin((byte)BackendOperation.SignIn).String("google").String("owner").String(password), text: 2);

    public void Dispose() => store.Dispose();
}

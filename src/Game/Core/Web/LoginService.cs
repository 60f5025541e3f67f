using System.Collections;
using System.Text.Json;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <inheritdoc cref="ILoginService"/>
/// <remarks>Only for whoever builds on the game, which itself uses <c>PlayFabService</c>.</remarks>
/// <param name="executer">Runs the requests.</param>
/// <param name="baseUrl">Secure address of the service, ending in "/api/".</param>
public sealed class LoginService(IRoutineExecuter executer, Uri baseUrl) : ILoginService
{
    /// <summary>Seconds of game time.</summary>
    private const float WAIT_TIMEOUT = 10;

    private static readonly HttpClient Web = new();

    public void Register(string username, string password, ResultCallback? callback) =>
        Send("register", callback, ("username", username), ("password", password));

    public void GetData(string username, string password, ResultCallback? callback) =>
        Send("getData", callback, ("username", username), ("password", password));

    public void SaveData(string username, string password, string data, ResultCallback? callback) =>
        Send("saveData", callback, ("username", username), ("password", password), ("data", data));

    /// <summary>An answer without a status is a good one; one that is no JSON is none.</summary>
    private static bool IsError(string answer)
    {
        try
        {
            using var json = JsonDocument.Parse(answer);
            return json.RootElement.ValueKind == JsonValueKind.Object
                && json.RootElement.TryGetProperty("status", out var status)
                && status.ToString() != "200";
        }
        catch (JsonException error)
        {
            Log.Error("[LoginService] " + error.Message);
            return true;
        }
    }

    private static string ErrorText(string message) => JsonSerializer.Serialize(new { status = 400, message });

    private void Send(string path, ResultCallback? callback, params (string Name, string Value)[] fields)
    {
        var address = new Uri(baseUrl, path);
        Log.Info("[LoginService] sendRequest:" + address);
        executer.Execute(Request(address, callback, [.. fields.Select(f => KeyValuePair.Create(f.Name, f.Value))]));
    }

    private static IEnumerator Request(Uri address, ResultCallback? callback, List<KeyValuePair<string, string>> fields)
    {
        if (address.Scheme != Uri.UriSchemeHttps)
        {
            callback?.Invoke(true, ErrorText("Passwords travel over secure connections only."));
            yield break;
        }
        using var cancel = new CancellationTokenSource();
        using var form = new FormUrlEncodedContent(fields);
        var request = Post(address, form, cancel.Token);
        var elapsed = 0f;
        while (!request.IsCompleted && (elapsed += Time.Delta) < WAIT_TIMEOUT)
            yield return null;

        if (!request.IsCompleted)
        {
            cancel.Cancel();
            callback?.Invoke(true, ErrorText("local timeout!"));
        }
        else if (!request.IsCompletedSuccessfully || request.Result.Length == 0)
        {
            callback?.Invoke(true, ErrorText(request.Exception?.InnerException?.Message ?? ""));
        }
        else
        {
            callback?.Invoke(IsError(request.Result), request.Result);
        }
    }

    private static async Task<string> Post(Uri address, HttpContent form, CancellationToken cancel)
    {
        using var answer = await Web.PostAsync(address, form, cancel).ConfigureAwait(false);
        answer.EnsureSuccessStatusCode();
        return await answer.Content.ReadAsStringAsync(cancel).ConfigureAwait(false);
    }
}

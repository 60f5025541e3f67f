namespace Sixfold.Online.Rooms;

/// <summary>
/// Properties as one client sees them: its own writes count at once, and until the server has echoed them
/// nothing older takes their place.
/// </summary>
internal sealed class PropertyStore
{
    private readonly Dictionary<string, object?> values = new(StringComparer.Ordinal);
    private readonly Dictionary<string, int> unconfirmed = new(StringComparer.Ordinal);

    public IReadOnlyDictionary<string, object?> Values => values;

    public void Write(IReadOnlyDictionary<string, object?> changes, bool awaitEcho)
    {
        foreach (var (key, value) in changes)
        {
            Put(key, value);
            if (awaitEcho)
                unconfirmed[key] = unconfirmed.GetValueOrDefault(key) + 1;
        }
    }

    /// <summary>
    /// Takes over what the server relayed. A key that this client has written since keeps its own value, because the server will relay that one
    /// later.
    /// </summary>
    public void Receive(IReadOnlyDictionary<string, object?> changes, bool isEcho)
    {
        foreach (var (key, value) in changes)
        {
            var waiting = unconfirmed.GetValueOrDefault(key);
            if (isEcho && waiting > 0 && --waiting == 0)
                unconfirmed.Remove(key);
            else if (isEcho && waiting > 0)
                unconfirmed[key] = waiting;

            if (waiting == 0)
                Put(key, value);
        }
    }

    public void ForgetUnconfirmed() => unconfirmed.Clear();

    private void Put(string key, object? value)
    {
        if (value is null)
            values.Remove(key);
        else
            values[key] = value;
    }
}

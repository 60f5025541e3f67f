using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// The random id made at the first start. It is the login to the player's account, so it lies in a file of its own that
/// only its user can read, apart from all that a reset clears.
/// </summary>
internal static class DeviceIdentity
{
    private const string FileName = "device";

    /// <param name="folder">Null gives a new one each time.</param>
    public static string Read(string? folder)
    {
        if (folder is null)
            return Guid.NewGuid().ToString("N");
        var path = Path.Combine(folder, FileName);
        if (ReadFrom(path) is { } known)
            return known;
        if (ReadFrom(SafeFile.LastGood(path)) is { } older)
        {
            Log.Error("The device file is damaged; its last good copy takes its place.");
            if (File.Exists(path))
                SafeFile.SetAside(path);
            Write(path, older);
            return older;
        }
        var made = Guid.NewGuid().ToString("N");
        // Written twice, so that a good copy exists from the first start on.
        Write(path, made);
        Write(path, made);
        return made;
    }

    private static string? ReadFrom(string path) =>
        File.Exists(path) && Guid.TryParseExact(File.ReadAllText(path).Trim(), "N", out var id) ? id.ToString("N") : null;

    private static void Write(string path, string id) => SafeFile.Write(path, System.Text.Encoding.ASCII.GetBytes(id), isPrivate: true);
}

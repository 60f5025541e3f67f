namespace Sixfold.Game.Tests.Data;

internal static class Repository
{
    public static string Root { get; } = Find(AppContext.BaseDirectory);

    private static string Find(string folder) =>
        File.Exists(Path.Combine(folder, "Sixfold.slnx")) ? folder : Find(Path.GetDirectoryName(folder)!);
}

namespace Sixfold.Engine;

/// <summary>One file of the content folders.</summary>
/// <param name="Path">With forward slashes and without ending, as code names it.</param>
/// <param name="FullPath">On disk.</param>
/// <param name="Ending">Lower case, with its dot.</param>
public sealed record ContentFile(string Path, string FullPath, string Ending)
{
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    public byte[] ReadBytes() => File.ReadAllBytes(FullPath);

    public Stream Open() => File.OpenRead(FullPath);
}

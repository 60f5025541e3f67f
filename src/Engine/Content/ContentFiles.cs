using System.Collections.Concurrent;
using System.Reflection;
using System.Xml.Linq;

namespace Sixfold.Engine;

/// <summary>Files of the content folders, parsed and decoded. Unlike <see cref="Content"/>, every thread may use it.</summary>
internal sealed class ContentFiles(ContentIndex index, bool isHeadless)
{
    private readonly ConcurrentDictionary<string, XDocument> documents = new();
    private readonly ConcurrentDictionary<(string, Type), object> decoded = new();
    private readonly ConcurrentDictionary<Type, ContentReader> readers = new();

    public ContentReader ReaderOf(ReadByAttribute readBy) => readers.GetOrAdd(readBy.Reader, Make);

    public XDocument Document(ContentFile file) => documents.GetOrAdd(file.FullPath, static (_, at) => Parse(at), file);

    /// <summary>What a file holds, decoded by another thread before or else now.</summary>
    public object Decode(ContentReader reader, ContentFile file, Type type) =>
        decoded.TryRemove((file.Path, type), out var before) ? before : reader.Decode(file);

    public void ForgetDocuments() => documents.Clear();

    /// <summary>Drops what was decoded ahead and not asked for.</summary>
    public void Forget(IEnumerable<(string, Type)> ahead)
    {
        foreach (var key in ahead)
            decoded.TryRemove(key, out _);
    }

    /// <summary>
    /// Reads an asset ahead with all that its file names, so that the world's own thread only has to put it together. Errors
    /// are left to that thread, which meets them again.
    /// </summary>
    /// <param name="type">As what it will be loaded.</param>
    /// <param name="path">In the content folders.</param>
    /// <param name="seen">What is there already; grows by what was read.</param>
    public void ReadAhead(Type type, string path, HashSet<(string, Type)> seen)
    {
        path = index.Normalise(path);
        if (typeof(Component).IsAssignableFrom(type))
            type = typeof(SceneObject);
        if (!seen.Add((path, type)))
            return;
        try
        {
            if (type.GetCustomAttribute<ReadByAttribute>() is { } readBy)
            {
                var reader = ReaderOf(readBy);
                if (index.Find(path, [.. reader.Endings]) is { } file)
                    decoded[(path, type)] = reader.Decode(file);
            }
            else if (index.Find(path, ".xml") is { } file)
            {
                ReadAhead(Document(file).Root!, null, seen);
            }
            else if (type == typeof(SceneObject))
            {
                ReadAhead(typeof(Model), path, seen);
            }
        }
        catch (Exception)
        {
            // Loading it reports the error with its place.
        }
    }

    private ContentReader Make(Type type)
    {
        var reader = (ContentReader)Activator.CreateInstance(type, nonPublic: true)!;
        reader.IsHeadless = isHeadless;
        return reader;
    }

    /// <param name="element">An object, a component or a record.</param>
    /// <param name="type">Null where the element's name tells it.</param>
    /// <param name="seen">See above.</param>
    private void ReadAhead(XElement element, Type? type, HashSet<(string, Type)> seen)
    {
        if (element.Name.LocalName == "Use" && (string?)element.Attribute("template") is { } template)
            ReadAhead(typeof(SceneObject), template, seen);
        type ??= TypeNames.Find(element.Name.LocalName);
        if (type is not null)
            foreach (var attribute in element.Attributes())
                if (AuthoredMember.Find(type, attribute.Name.LocalName) is { } member)
                    ReadAhead(attribute.Value, member.Type, seen);
        foreach (var child in element.Elements())
        {
            var member = type is null ? null : AuthoredMember.Find(type, child.Name.LocalName);
            if (member is null)
                ReadAhead(child, null, seen);
            else if (!AuthoredMember.IsList(member.Type))
                ReadAhead(child, member.Type, seen);
            else
                foreach (var item in child.Elements())
                    ReadAhead(item, AuthoredMember.ItemOf(member.Type), seen);
        }
    }

    private void ReadAhead(string text, Type type, HashSet<(string, Type)> seen)
    {
        var item = AuthoredMember.IsList(type) ? AuthoredMember.ItemOf(type) : type;
        if (!typeof(EngineObject).IsAssignableFrom(item))
            return;
        foreach (var path in item == type ? [text] : ObjectReader.Split(text, item))
            if (path.Length > 0 && !path.StartsWith('#'))
                ReadAhead(item, path, seen);
    }

    private static XDocument Parse(ContentFile file)
    {
        try
        {
            using var stream = file.Open();
            return XDocument.Load(stream, LoadOptions.SetLineInfo);
        }
        catch (System.Xml.XmlException error)
        {
            throw new ContentException($"{file.FullPath}:{error.LineNumber}: {error.Message}", error);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            throw new ContentException($"{file.FullPath}: {error.Message}", error);
        }
    }
}

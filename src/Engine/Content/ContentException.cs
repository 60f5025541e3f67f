using System.Xml;
using System.Xml.Linq;

namespace Sixfold.Engine;

/// <summary>Content that can't be loaded; the message names file, line and what was expected.</summary>
public sealed class ContentException(string message, Exception? inner = null) : Exception(message, inner)
{
    internal static ContentException At(ContentFile file, XObject? place, string message)
    {
        var line = place is IXmlLineInfo info && info.HasLineInfo() ? $":{info.LineNumber}" : "";
        return new ContentException($"{file.FullPath}{line}: {message}");
    }
}

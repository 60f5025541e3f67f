/*
 * Loads files whose content needs no parsing and hands them on as a string or a byte array. Each
 * asset class names its private reader through ReadBy. The reader's Decode yields the plain string
 * or array, and its Finish casts that same object back and wraps it, so the two must agree on the
 * type.
 */
using System.Text;

namespace Sixfold.Engine;

/// <summary>A text file as it is: .txt, .json, .tsv, .glsl.</summary>
[ReadBy(typeof(TextReader))]
public sealed class TextAsset(string text) : Asset
{
    public string Text => text;

    private sealed class TextReader : ContentReader
    {
        public override IReadOnlyList<string> Endings { get; } = [".txt", ".json", ".tsv", ".csv", ".glsl"];

        /// <summary>
        /// GetString keeps a leading byte order mark as a character, which a JSON parser, for one,
        /// would refuse.
        /// </summary>
        public override object Decode(ContentFile file) => Encoding.UTF8.GetString(file.ReadBytes()).TrimStart('\uFEFF');

        public override Asset Finish(object decoded, ContentFile file) => new TextAsset((string)decoded);
    }
}

/// <summary>A file's bytes as they are: .bytes, .db.</summary>
[ReadBy(typeof(BytesReader))]
public sealed class BinaryAsset(byte[] bytes) : Asset
{
    public byte[] Bytes => bytes;

    private sealed class BytesReader : ContentReader
    {
        public override IReadOnlyList<string> Endings { get; } = [".bytes", ".db", ".ttf", ".otf"];

        public override object Decode(ContentFile file) => file.ReadBytes();

        public override Asset Finish(object decoded, ContentFile file) => new BinaryAsset((byte[])decoded);
    }
}

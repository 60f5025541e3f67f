using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Sixfold.Online.Wire;

/// <summary>Reads one message. Any fault in it ends in a <see cref="WireException"/>, and never takes too much memory.</summary>
internal ref struct WireReader(ReadOnlySpan<byte> message)
{
    private const int MaxDepth = 8;

    private ReadOnlySpan<byte> rest = message;

    /// <summary>The most items that any list may have. Set it when reading messages from strangers.</summary>
    public int MostItems { get; init; } = int.MaxValue;

    /// <summary>Bytes of any one text or block.</summary>
    public int LongestText { get; set; } = int.MaxValue;

    public readonly ReadOnlySpan<byte> Rest => rest;

    public readonly void ExpectEnd()
    {
        if (!rest.IsEmpty)
            throw new WireException($"{rest.Length} bytes too many.");
    }

    public byte Byte() => Take(1)[0];

    public bool Bool() => Byte() switch
    {
        0 => false,
        1 => true,
        _ => throw new WireException("Neither true nor false."),
    };

    public int Int() => BinaryPrimitives.ReadInt32LittleEndian(Take(4));

    public long Long() => BinaryPrimitives.ReadInt64LittleEndian(Take(8));

    public ushort UShort() => BinaryPrimitives.ReadUInt16LittleEndian(Take(2));

    public float Float() => BinaryPrimitives.ReadSingleLittleEndian(Take(4));

    public float Half() => (float)BinaryPrimitives.ReadHalfLittleEndian(Take(2));

    public double Double() => BinaryPrimitives.ReadDoubleLittleEndian(Take(8));

    public int Count()
    {
        uint value = 0;
        for (var shift = 0; shift < 35; shift += 7)
        {
            var part = Byte();
            value |= (uint)(part & 0x7f) << shift;
            if (part < 0x80)
                return value <= int.MaxValue ? (int)value : throw new WireException("Negative count.");
        }

        throw new WireException("Endless count.");
    }

    public string String()
    {
        var bytes = Text();
        return bytes.IsEmpty ? "" : Encoding.UTF8.GetString(bytes);
    }

    public byte[] Block() => Text().ToArray();

    public Vector3 Vector() => new(Float(), Float(), Float());

    public Quaternion Rotation() => new(Float(), Float(), Float(), Float());

    public ReadOnlySpan<byte> Take(int size)
    {
        if ((uint)size > (uint)rest.Length)
            throw new WireException("Cut short.");

        var taken = rest[..size];
        rest = rest[size..];
        return taken;
    }

    public object? Value() => Value(0);

    public object?[] Values() => Items(1);

    public Dictionary<string, object?> Map()
    {
        var count = Items(Count(), 2);
        var map = new Dictionary<string, object?>(count, StringComparer.Ordinal);
        for (var i = 0; i < count; i++)
            map[String()] = Value(0);

        return map;
    }

    public delegate T ReadItem<out T>(ref WireReader reader);

    public List<T> List<T>(ReadItem<T> read)
    {
        var count = Items(Count(), 1);
        var items = new List<T>(count);
        for (var i = 0; i < count; i++)
            items.Add(read(ref this));

        return items;
    }

    public List<string> Texts() => List((ref WireReader item) => item.String());

    public Dictionary<string, string> TextMap()
    {
        var map = new Dictionary<string, string>(StringComparer.Ordinal);
        for (var left = Items(Count(), 2); left > 0; left--)
            map[String()] = String();

        return map;
    }

    /// <summary>Checks a value without building it.</summary>
    public void SkipValue() => SkipValue(0);

    public void SkipValues()
    {
        for (var left = Items(Count(), 1); left > 0; left--)
            SkipValue(1);
    }

    private ReadOnlySpan<byte> Text() => Count() is var size && size <= LongestText ? Take(size) : throw new WireException("A text is too long.");

    private object? Value(int depth)
    {
        var kind = (WireKind)Byte();
        switch (kind)
        {
            case WireKind.Null:
                return null;
            case WireKind.False:
                return false;
            case WireKind.True:
                return true;
            case WireKind.Int:
                return Int();
            case WireKind.Float:
                return Float();
            case WireKind.String:
                return String();
            case WireKind.Vector3:
                return Vector();
            case WireKind.IntArray:
                var numbers = new int[Items(Count(), 4)];
                for (var i = 0; i < numbers.Length; i++)
                    numbers[i] = Int();
                return numbers;
            case WireKind.Vector3Array:
                var vectors = new Vector3[Items(Count(), 12)];
                for (var i = 0; i < vectors.Length; i++)
                    vectors[i] = Vector();
                return vectors;
            case WireKind.IntMap:
                var count = Items(Count(), 8);
                var map = new Dictionary<int, int>(count);
                for (var i = 0; i < count; i++)
                    map[Int()] = Int();
                return map;
            case WireKind.ObjectArray when depth < MaxDepth:
                return Items(depth + 1);
            default:
                throw new WireException($"Unknown kind {kind}.");
        }
    }

    private object?[] Items(int depth)
    {
        var count = Items(Count(), 1);
        if (count == 0)
            return [];

        var items = new object?[count];
        for (var i = 0; i < items.Length; i++)
            items[i] = Value(depth);

        return items;
    }

    private void SkipValue(int depth)
    {
        var kind = (WireKind)Byte();
        switch (kind)
        {
            case WireKind.Null or WireKind.False or WireKind.True:
                return;
            case WireKind.Int or WireKind.Float:
                Take(4);
                return;
            case WireKind.String:
                Take(Count());
                return;
            case WireKind.Vector3:
                Take(12);
                return;
            case WireKind.IntArray:
                Take(Items(Count(), 4) * 4);
                return;
            case WireKind.Vector3Array:
                Take(Items(Count(), 12) * 12);
                return;
            case WireKind.IntMap:
                Take(Items(Count(), 8) * 8);
                return;
            case WireKind.ObjectArray when depth < MaxDepth:
                for (var left = Items(Count(), 1); left > 0; left--)
                    SkipValue(depth + 1);
                return;
            default:
                throw new WireException($"Unknown kind {kind}.");
        }
    }

    /// <summary>A count is only believed when the message is long enough to hold that many.</summary>
    private readonly int Items(int count, int smallestSize) => (long)count * smallestSize <= rest.Length && count <= MostItems
        ? count
        : throw new WireException("More items than there can be.");
}

using System.Buffers.Binary;
using System.Numerics;
using System.Text;

namespace Sixfold.Online.Wire;

/// <summary>Builds one message after another in the same growing buffer. Numbers are little-endian, lengths take as few bytes as they need.</summary>
internal sealed class WireWriter
{
    private const int MaxDepth = 8;

    private byte[] buffer = new byte[512];
    private int length;

    public ReadOnlySpan<byte> Written => buffer.AsSpan(0, length);

    /// <summary>The same, good until more is written.</summary>
    public ReadOnlyMemory<byte> Memory => buffer.AsMemory(0, length);

    public int Length => length;

    /// <summary>Drops what was written and begins a message.</summary>
    public WireWriter Begin(byte operation)
    {
        length = 0;
        return Byte(operation);
    }

    /// <summary>Back to a length read earlier.</summary>
    public void Truncate(int newLength) => length = newLength;

    public WireWriter Byte(byte value)
    {
        Claim(1)[0] = value;
        return this;
    }

    public WireWriter Bool(bool value) => Byte(value ? (byte)1 : (byte)0);

    public WireWriter Int(int value)
    {
        BinaryPrimitives.WriteInt32LittleEndian(Claim(4), value);
        return this;
    }

    public WireWriter Long(long value)
    {
        BinaryPrimitives.WriteInt64LittleEndian(Claim(8), value);
        return this;
    }

    public WireWriter UShort(ushort value)
    {
        BinaryPrimitives.WriteUInt16LittleEndian(Claim(2), value);
        return this;
    }

    public WireWriter Float(float value)
    {
        BinaryPrimitives.WriteSingleLittleEndian(Claim(4), value);
        return this;
    }

    public WireWriter Half(float value)
    {
        BinaryPrimitives.WriteHalfLittleEndian(Claim(2), (Half)value);
        return this;
    }

    public WireWriter Double(double value)
    {
        BinaryPrimitives.WriteDoubleLittleEndian(Claim(8), value);
        return this;
    }

    /// <summary>A number from 0 up, short when small.</summary>
    public WireWriter Count(int value)
    {
        var rest = (uint)value;
        while (rest >= 0x80)
        {
            Byte((byte)(rest | 0x80));
            rest >>= 7;
        }

        return Byte((byte)rest);
    }

    public WireWriter String(string value)
    {
        var size = Encoding.UTF8.GetByteCount(value);
        Count(size);
        Encoding.UTF8.GetBytes(value, Claim(size));
        return this;
    }

    public WireWriter Vector(Vector3 value) => Float(value.X).Float(value.Y).Float(value.Z);

    public WireWriter Rotation(Quaternion value) => Float(value.X).Float(value.Y).Float(value.Z).Float(value.W);

    public WireWriter Bytes(ReadOnlySpan<byte> value)
    {
        value.CopyTo(Claim(value.Length));
        return this;
    }

    /// <summary>Bytes with their number before them.</summary>
    public WireWriter Block(ReadOnlySpan<byte> value) => Count(value.Length).Bytes(value);

    /// <exception cref="ArgumentException">The value is of a kind that can't travel.</exception>
    public WireWriter Value(object? value) => Value(value, 0);

    public WireWriter Values(ReadOnlySpan<object?> values)
    {
        Count(values.Length);
        foreach (var value in values)
            Value(value, 1);

        return this;
    }

    public WireWriter Map(IReadOnlyDictionary<string, object?> map)
    {
        Count(map.Count);
        foreach (var (key, value) in map)
            String(key).Value(value, 0);

        return this;
    }

    public WireWriter List<T>(IReadOnlyCollection<T> items, Action<WireWriter, T> write)
    {
        Count(items.Count);
        foreach (var item in items)
            write(this, item);

        return this;
    }

    public WireWriter Texts(IReadOnlyCollection<string> texts) => List(texts, (item, text) => item.String(text));

    public WireWriter Texts(IReadOnlyDictionary<string, string> texts) => List(texts, (item, text) => item.String(text.Key).String(text.Value));

    private WireWriter Value(object? value, int depth)
    {
        switch (value)
        {
            case null:
                return Kind(WireKind.Null);
            case bool flag:
                return Kind(flag ? WireKind.True : WireKind.False);
            case int number:
                return Kind(WireKind.Int).Int(number);
            case float number:
                return Kind(WireKind.Float).Float(number);
            case string text:
                return Kind(WireKind.String).String(text);
            case Vector3 vector:
                return Kind(WireKind.Vector3).Vector(vector);

            // The exact type, because the runtime also takes a uint[] or an enumeration's array for an int[].
            case int[] numbers when value.GetType() == typeof(int[]):
                Kind(WireKind.IntArray).Count(numbers.Length);
                foreach (var number in numbers)
                    Int(number);
                return this;
            case Vector3[] vectors:
                Kind(WireKind.Vector3Array).Count(vectors.Length);
                foreach (var vector in vectors)
                    Vector(vector);
                return this;
            case Dictionary<int, int> map:
                Kind(WireKind.IntMap).Count(map.Count);
                foreach (var (key, number) in map)
                    Int(key).Int(number);
                return this;
            case object?[] items when value.GetType() == typeof(object[]):
                if (depth >= MaxDepth)
                    throw new ArgumentException($"Arrays can't travel when nested deeper than {MaxDepth}.");

                Kind(WireKind.ObjectArray).Count(items.Length);
                foreach (var item in items)
                    Value(item, depth + 1);
                return this;
            default:
                throw new ArgumentException($"A value of type {value.GetType()} can't travel between clients.");
        }
    }

    private WireWriter Kind(WireKind kind) => Byte((byte)kind);

    private Span<byte> Claim(int size)
    {
        if (length + size > buffer.Length)
            Array.Resize(ref buffer, Math.Max(buffer.Length * 2, length + size));

        var claimed = buffer.AsSpan(length, size);
        length += size;
        return claimed;
    }
}

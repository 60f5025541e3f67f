using System.Numerics;

namespace Sixfold.Engine;

/// <summary>A buffer of shader values that is filled anew every time, in pieces that a uniform block can be bound to.</summary>
/// <param name="blockSize">Size of that block, in fours of numbers.</param>
internal sealed unsafe class UniformStream(int blockSize)
{
    private Vector4[] data = new Vector4[4096];
    private int count;
    private int uploaded = -1;
    private int alignment;
    private uint buffer;

    public void Clear()
    {
        count = 0;
        uploaded = -1;
    }

    /// <summary>Room for so many fours. The offset serves <see cref="Bind"/>.</summary>
    public Span<Vector4> Take(int length, out int offset)
    {
        if (alignment == 0)
        {
            int bytes;
            Gl.GetIntegerv(Gl.UniformBufferOffsetAlignment, &bytes);
            alignment = Math.Max(1, bytes / 16);
        }
        offset = (count + alignment - 1) / alignment * alignment;
        count = offset + length;
        // Every piece is bound in the block's full size, so the last one needs room behind it.
        if (count + blockSize > data.Length)
            Array.Resize(ref data, Math.Max(data.Length * 2, count + blockSize));
        return data.AsSpan(offset, length);
    }

    public ReadOnlySpan<Vector4> At(int offset) => data.AsSpan(offset, blockSize);

    public void Upload()
    {
        if (uploaded == count)
            return;
        uploaded = count;
        if (buffer == 0)
            buffer = Gl.MakeBuffer(Gl.UniformBuffer);
        Gl.BindBuffer(Gl.UniformBuffer, buffer);
        fixed (Vector4* start = data)
            Gl.BufferData(Gl.UniformBuffer, (count + blockSize) * 16, start, Gl.StreamDraw);
    }

    public void Bind(uint block, int offset) => Gl.BindBufferRange(Gl.UniformBuffer, block, buffer, offset * 16, blockSize * 16);
}

using System.Text;

namespace Sixfold.Game.Parties;

/// <summary>Writes the records of the binary object format (MS-NRBF) that a party needs.</summary>
internal sealed class NrbfWriter : IDisposable
{
    private const int LibraryId = 2;

    private readonly MemoryStream stream = new();
    private readonly BinaryWriter writer;
    private int lastId = LibraryId;

    public NrbfWriter(string library)
    {
        writer = new BinaryWriter(stream, Encoding.UTF8);
        Record(Kind.Header).Int(1).Int(-1).Int(1).Int(0);
        Record(Kind.Library).Int(LibraryId).Text(library);
    }

    private enum Kind : byte
    {
        Header = 0,
        ClassWithId = 1,
        SystemClass = 4,
        Class = 5,
        Text = 6,
        Array = 7,
        Reference = 9,
        End = 11,
        Library = 12,
    }

    public int NewId() => ++lastId;

    /// <summary>Begins an object of a class that isn't written yet; the members' values follow.</summary>
    /// <param name="isSystem">A class of the platform and not of the game's own library.</param>
    public NrbfWriter Class(int id, string name, bool isSystem, params NrbfMember[] members)
    {
        Record(isSystem ? Kind.SystemClass : Kind.Class).Int(id).Text(name).Int(members.Length);
        foreach (var member in members)
            Text(member.Name);
        foreach (var member in members)
            writer.Write(member.Type);
        foreach (var member in members)
            WriteDetails(member);
        return isSystem ? this : Int(LibraryId);
    }

    /// <summary>Begins another object of a class that the object <paramref name="like"/> has described.</summary>
    public NrbfWriter ClassLike(int id, int like) => Record(Kind.ClassWithId).Int(id).Int(like);

    /// <summary>Begins an array of values of a platform class.</summary>
    public NrbfWriter Array(int id, int length, string itemClass)
    {
        Record(Kind.Array).Int(id);
        writer.Write((byte)0);
        Int(1).Int(length);
        writer.Write(NrbfMember.SystemClass);
        return Text(itemClass);
    }

    public NrbfWriter String(string value) => Record(Kind.Text).Int(NewId()).Text(value);

    /// <summary>Stands for an object that is written later.</summary>
    public NrbfWriter Reference(int id) => Record(Kind.Reference).Int(id);

    public NrbfWriter Int(int value)
    {
        writer.Write(value);
        return this;
    }

    public NrbfWriter UInt(uint value)
    {
        writer.Write(value);
        return this;
    }

    public NrbfWriter Bool(bool value)
    {
        writer.Write(value);
        return this;
    }

    public NrbfWriter Float(float value)
    {
        writer.Write(value);
        return this;
    }

    public byte[] End()
    {
        Record(Kind.End);
        return stream.ToArray();
    }

    public void Dispose() => writer.Dispose();

    private NrbfWriter Record(Kind kind)
    {
        writer.Write((byte)kind);
        return this;
    }

    private NrbfWriter Text(string value)
    {
        writer.Write(value);
        return this;
    }

    private void WriteDetails(NrbfMember member)
    {
        if (member.Type == NrbfMember.Primitive)
            writer.Write(member.PrimitiveType);
        else if (member.ClassName != null)
            Text(member.ClassName);
        if (member.Type == NrbfMember.OwnClass)
            Int(LibraryId);
    }
}

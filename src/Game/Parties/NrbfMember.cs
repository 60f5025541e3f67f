namespace Sixfold.Game.Parties;

/// <summary>A member of a class in the binary object format: its name and how its value is written.</summary>
internal readonly record struct NrbfMember(string Name, byte Type, byte PrimitiveType = 0, string? ClassName = null)
{
    public const byte Primitive = 0;
    public const byte SystemClass = 3;
    public const byte OwnClass = 4;
    private const byte Text = 1;

    public static NrbfMember Bool(string name) => new(name, Primitive, 1);

    public static NrbfMember Int(string name) => new(name, Primitive, 8);

    public static NrbfMember Float(string name) => new(name, Primitive, 11);

    public static NrbfMember UInt(string name) => new(name, Primitive, 15);

    public static NrbfMember String(string name) => new(name, Text);

    public static NrbfMember System(string name, string className) => new(name, SystemClass, 0, className);

    public static NrbfMember Own(string name, string className) => new(name, OwnClass, 0, className);
}

using System.Text;

namespace Sixfold.Engine;

/// <summary>A linked program and where its values go.</summary>
internal sealed unsafe class ShaderProgram
{
    /// <summary>Binding places of the uniform blocks, the same in every program.</summary>
    public const uint FrameBlock = 0, ObjectsBlock = 1, BonesBlock = 2;

    /// <summary>Texture units, the same in every program.</summary>
    public const int MainTexture = 0, ShadowTexture = 1, FirstOwnTexture = 2;

    private readonly Dictionary<string, int> places = [];

    private ShaderProgram(uint id)
    {
        Id = id;
        Material = Place("material");
        Use();
        SetTexture("mainTexture", MainTexture);
        SetTexture("shadowTexture", ShadowTexture);
        Bind("Frame", FrameBlock);
        Bind("Objects", ObjectsBlock);
        Bind("Bones", BonesBlock);
    }

    public uint Id { get; }

    /// <summary>Where the packed values of a material go; -1 when the program reads none.</summary>
    public int Material { get; }

    public void Use() => Gl.UseProgram(Id);

    /// <summary>-1 when the program does not use the name.</summary>
    public int Place(string name)
    {
        if (places.TryGetValue(name, out var place))
            return place;
        fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0'))
            place = Gl.GetUniformLocation(Id, text);
        places.Add(name, place);
        return place;
    }

    /// <summary>The program must be in use.</summary>
    public void SetTexture(string name, int unit)
    {
        if (Place(name) is >= 0 and var place)
            Gl.Uniform1i(place, unit);
    }

    /// <summary>Throws with the driver's words when the text is wrong.</summary>
    public static ShaderProgram Compile(string vertexText, string fragmentText)
    {
        Gl.Load();
        var vertex = CompileStage(Gl.VertexShader, vertexText);
        uint fragment;
        try
        {
            fragment = CompileStage(Gl.FragmentShader, fragmentText);
        }
        catch (ContentException)
        {
            Gl.DeleteShader(vertex);
            throw;
        }
        var id = Gl.CreateProgram();
        Gl.AttachShader(id, vertex);
        Gl.AttachShader(id, fragment);
        Gl.LinkProgram(id);
        Gl.DeleteShader(vertex);
        Gl.DeleteShader(fragment);
        int isLinked, length;
        Gl.GetProgramiv(id, Gl.LinkStatus, &isLinked);
        if (isLinked != 0)
            return new ShaderProgram(id);
        Gl.GetProgramiv(id, Gl.InfoLogLength, &length);
        var words = new byte[Math.Max(1, length)];
        fixed (byte* start = words)
            Gl.GetProgramInfoLog(id, length, null, start);
        Gl.DeleteProgram(id);
        throw new ContentException(Encoding.UTF8.GetString(words).TrimEnd('\0', '\n'));
    }

    private static uint CompileStage(uint stage, string text)
    {
        var id = Gl.CreateShader(stage);
        var bytes = Encoding.UTF8.GetBytes(text);
        fixed (byte* start = bytes)
        {
            var size = bytes.Length;
            var at = start;
            Gl.ShaderSource(id, 1, &at, &size);
        }
        Gl.CompileShader(id);
        int isCompiled, length;
        Gl.GetShaderiv(id, Gl.CompileStatus, &isCompiled);
        if (isCompiled != 0)
            return id;
        Gl.GetShaderiv(id, Gl.InfoLogLength, &length);
        var words = new byte[Math.Max(1, length)];
        fixed (byte* start = words)
            Gl.GetShaderInfoLog(id, length, null, start);
        Gl.DeleteShader(id);
        throw new ContentException(Encoding.UTF8.GetString(words).TrimEnd('\0', '\n'));
    }

    private void Bind(string block, uint place)
    {
        fixed (byte* text = Encoding.ASCII.GetBytes(block + '\0'))
        {
            var index = Gl.GetUniformBlockIndex(Id, text);
            if (index != uint.MaxValue)
                Gl.UniformBlockBinding(Id, index, place);
        }
    }
}

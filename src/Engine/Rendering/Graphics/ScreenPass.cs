namespace Sixfold.Engine;

/// <summary>Fills what is bound with one triangle, through a small program.</summary>
internal sealed unsafe class ScreenPass(string fragment, string defines)
{
    private static uint emptyArray;
    private static int generation;

    private readonly float[] values = new float[20];
    private ShaderProgram? program;

    /// <summary>The program is in use afterwards, so that textures can be set.</summary>
    public ShaderProgram Use()
    {
        program ??= Shader.Build("screen.vert", fragment, surface: defines);
        program.Use();
        return program;
    }

    public void Draw(uint texture, ReadOnlySpan<float> numbers)
    {
        Use();
        numbers.CopyTo(values);
        fixed (float* start = values)
            Gl.Uniform4fv(program!.Material, 5, start);
        Gl.ActiveTexture(Gl.Texture0);
        Gl.BindTexture(Gl.Texture2D, texture);
        DrawTriangle();
    }

    public static void DrawTriangle()
    {
        if (generation != Gl.Generation)
        {
            generation = Gl.Generation;
            emptyArray = Gl.MakeVertexArray();
        }
        Gl.BindVertexArray(emptyArray);
        Gl.DrawArrays(Gl.Triangles, 0, 3);
    }
}

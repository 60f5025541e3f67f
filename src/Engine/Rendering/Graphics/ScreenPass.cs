namespace Sixfold.Engine;

/// <summary>Fills what is bound with one triangle, through a small program.</summary>
/// <param name="fragment">The engine's file.</param>
/// <param name="defines">Lines before its own.</param>
/// <param name="plainer">Takes its place where a driver refuses it.</param>
internal sealed unsafe class ScreenPass(string fragment, string defines, ScreenPass? plainer = null)
{
    private static uint emptyArray;
    private static int generation;

    private readonly float[] values = new float[20];
    private ShaderProgram? program;

    /// <summary>The program is in use afterwards, so that textures can be set.</summary>
    public ShaderProgram Use()
    {
        program ??= Make();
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

    private ShaderProgram Make()
    {
        try
        {
            return Shader.Build("screen.vert", fragment, surface: defines);
        }
        catch (ContentException error) when (plainer is not null)
        {
            Log.Warning($"A picture goes without some of its effects: {error.Message}");
            return plainer.Use();
        }
    }
}

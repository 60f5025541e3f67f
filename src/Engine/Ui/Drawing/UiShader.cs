using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Sixfold.Engine;

/// <summary>The interface's one shader program, plain or with the effect of a material.</summary>
internal sealed class UiShader : IDisposable
{
    /// <summary>Masks that one draw call can tell apart.</summary>
    public const int MaxClips = 32;

    private const int Int = (int)ShaderUniformDataType.Int;
    private const int Vec2 = (int)ShaderUniformDataType.Vec2;
    private const int Vec4 = (int)ShaderUniformDataType.Vec4;
    private const int Single = (int)ShaderUniformDataType.Float;

    private const string Vertex = """
        #version 330
        layout(location = 0) in vec3 vertexPosition;
        layout(location = 1) in vec2 vertexUv;
        layout(location = 2) in vec4 vertexColor;
        layout(location = 3) in vec2 vertexPart;
        layout(location = 4) in vec4 vertexKind;
        uniform vec4 toScreen[4];
        uniform vec4 clipBox[32];
        uniform vec4 clipRound[32];
        uniform vec2 clipEdge[32];
        out vec2 uv;
        out vec4 tint;
        out vec2 spot;
        out vec2 canvasPlace;
        flat out int kind;
        flat out vec4 box;
        flat out vec4 round;
        flat out vec2 edge;
        void main()
        {
            uv = vertexUv;
            tint = vertexColor;
            spot = vertexPart;
            canvasPlace = vertexPosition.xy;
            kind = int(vertexKind.x + 0.5);
            int clip = int(vertexKind.y + 0.5);
            box = clipBox[clip];
            round = clipRound[clip];
            edge = clipEdge[clip];
            vec4 p = vec4(vertexPosition, 1.0);
            gl_Position = vec4(dot(p, toScreen[0]), dot(p, toScreen[1]), dot(p, toScreen[2]), dot(p, toScreen[3]));
        }
        """;

    private const string Head = """
        #version 330
        in vec2 uv;
        in vec4 tint;
        in vec2 spot;
        in vec2 canvasPlace;
        flat in int kind;
        flat in vec4 box;
        flat in vec4 round;
        flat in vec2 edge;
        uniform sampler2D page0;
        uniform sampler2D page1;
        uniform sampler2D page2;
        uniform sampler2D page3;
        uniform sampler2D own;
        uniform float seconds;
        out vec4 finalColor;
        """;

    private const string NoEffect = "vec4 effect(vec4 color, vec2 place) { return color; }";

    private const string Body = """
        void main()
        {
            if (canvasPlace.x < box.x || canvasPlace.y < box.y || canvasPlace.x > box.z || canvasPlace.y > box.w)
                discard;
        #ifdef MIXED
            vec4 texel = kind == 0 ? textureLod(page0, uv, 0.0)
                : kind == 1 ? textureLod(page1, uv, 0.0)
                : kind == 2 ? textureLod(page2, uv, 0.0)
                : kind == 3 ? textureLod(page3, uv, 0.0)
                : texture(own, uv);
        #else
            vec4 texel = texture(own, uv);
        #endif
            if (kind == 5)
                texel.rgb *= texel.a;
            vec4 color = texel * vec4(tint.rgb * tint.a, tint.a);
        #ifdef SOFT
            if (edge.x + edge.y > 0.0)
            {
                vec2 halfSize = (round.zw - round.xy) * 0.5;
                float radius = min(edge.x, min(halfSize.x, halfSize.y));
                vec2 q = abs(canvasPlace - (round.xy + round.zw) * 0.5) - halfSize + radius;
                float outside = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
                color *= clamp(-outside / max(edge.y, 1.0) + 0.5 * step(edge.y, 0.0), 0.0, 1.0);
            }
        #endif
            finalColor = effect(color, spot);
        #ifdef SOFT
            // A trace of noise, or a wide gradient shows its steps. Plain colours stay as they are.
            finalColor.rgb += (fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) - 0.5) / 256.0;
        #endif
        }
        """;

    private readonly Dictionary<string, int> places = [];

    /// <param name="effect">Code of a material's effect.</param>
    /// <param name="isMixed">Reads from every page and a texture besides; else only from the one in the first place.</param>
    /// <param name="isSoft">Heeds round corners and soft edges of masks, and smooths wide gradients.</param>
    public UiShader(string? effect, bool isMixed, bool isSoft)
    {
        // A software renderer computes all branches for every pixel, so what isn't needed must not be there.
        var defines = (isMixed ? "#define MIXED\n" : "") + (isSoft ? "#define SOFT\n" : "");
        (IsMixed, HasEffect) = (isMixed, effect is not null);
        Id = Compile(Vertex, $"{Head}\n{defines}{effect ?? NoEffect}\n{Body}");
        // Rlgl answers a failure with its own plain shader.
        IsValid = Id != 0 && Id != Rlgl.GetShaderIdDefault();
    }

    public uint Id { get; }

    public bool IsValid { get; }

    public bool IsMixed { get; }

    public bool HasEffect { get; }

    public void Use()
    {
        Rlgl.EnableShader(Id);
        Set("own", IsMixed ? AtlasSpot.OwnTexture : 0);
        for (var i = 0; IsMixed && i < AtlasSpot.OwnTexture; i++)
            Set(PageNames[i], i);
    }

    public unsafe void SetClips(ReadOnlySpan<Vector4> boxes, ReadOnlySpan<Vector4> rounds, ReadOnlySpan<Vector2> edges)
    {
        fixed (Vector4* box = boxes)
            Rlgl.SetUniform(Place("clipBox"), box, Vec4, boxes.Length);
        fixed (Vector4* round = rounds)
            Rlgl.SetUniform(Place("clipRound"), round, Vec4, rounds.Length);
        fixed (Vector2* edge = edges)
            Rlgl.SetUniform(Place("clipEdge"), edge, Vec2, edges.Length);
    }

    /// <summary>From the canvas to the picture, for points that stand left of the matrix.</summary>
    public unsafe void SetMatrix(Matrix4x4 m)
    {
        var columns = stackalloc Vector4[4]
        {
            new(m.M11, m.M21, m.M31, m.M41), new(m.M12, m.M22, m.M32, m.M42), new(m.M13, m.M23, m.M33, m.M43), new(m.M14, m.M24, m.M34, m.M44),
        };
        Rlgl.SetUniform(Place("toScreen"), columns, Vec4, 4);
    }

    public unsafe void Set(string name, Vector4 value) => Rlgl.SetUniform(Place(name), &value, Vec4, 1);

    public unsafe void Set(string name, float value) => Rlgl.SetUniform(Place(name), &value, Single, 1);

    public void Dispose()
    {
        if (IsValid)
            Rlgl.UnloadShaderProgram(Id);
    }

    private static readonly string[] PageNames = ["page0", "page1", "page2", "page3"];

    private unsafe void Set(string name, int value) => Rlgl.SetUniform(Place(name), &value, Int, 1);

    private unsafe int Place(string name)
    {
        if (places.TryGetValue(name, out var known))
            return known;
        fixed (byte* text = Encoding.ASCII.GetBytes(name + "\0"))
            return places[name] = Rlgl.GetLocationUniform(Id, (sbyte*)text);
    }

    private static unsafe uint Compile(string vertex, string fragment)
    {
        fixed (byte* v = Encoding.ASCII.GetBytes(vertex + "\0"))
        fixed (byte* f = Encoding.ASCII.GetBytes(fragment + "\0"))
            return Rlgl.LoadShaderCode((sbyte*)v, (sbyte*)f);
    }
}

using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Sixfold.Engine;

/// <summary>
/// How a surface looks. A file holds GLSL with a function <c>void surface(inout Surface s)</c> that may change colour,
/// metal, roughness, glow, opacity and normal before the light falls on it; its uniforms are the named values of a material. What is solid has no
/// use for opacity: there that of the texture may tell the shader something else. That of a <see cref="Finish"/> has other functions.
/// <c>#define UNLIT</c> takes the colour as it is.
/// </summary>
[ReadBy(typeof(ShaderReader))]
public sealed partial class Shader(string text) : Asset
{
    private static readonly Dictionary<string, string> Parts = [];

    private static int lastNumber;

    /// <summary>What it never asks for: programs that differ in nothing else would be made for each.</summary>
    private readonly ShaderFeatures unused = !text.Contains("#define UNLIT") ? ShaderFeatures.None
        : ShaderFeatures.Shadows | ShaderFeatures.SoftShadows | ShaderFeatures.Lamps | ShaderFeatures.Shine | ShaderFeatures.Reflections | ShaderFeatures.OnShow | ShaderFeatures.Rim;

    private readonly string text = text;

    /// <summary>By what they must be able to do, and the shader of the finish. One that stands here stays loaded, so the next match finds its programs.</summary>
    private readonly Dictionary<(ShaderFeatures, Shader? Finish), ShaderProgram> programs = [];

    private bool hasFailed, isPlain;
    private int generation;

    /// <summary>Lit by sun, sky and lamps.</summary>
    public static Shader Lit { get; } = new("void surface(inout Surface s) { }") { Name = "Lit" };

    /// <summary>Its own colour, untouched by light; fog still lies over it.</summary>
    public static Shader Unlit { get; } = new("#define UNLIT\nvoid surface(inout Surface s) { }") { Name = "Unlit" };

    /// <summary>Sorts equal shaders together.</summary>
    internal int Number { get; } = ++lastNumber;

    private string Title => Path.Length > 0 ? Path : Name;

    private static Shader Broken { get; } = new("#define UNLIT\nvoid surface(inout Surface s) { s.color = mix(vec3(0.9, 0.0, 0.6), vec3(0.1), step(0.5, fract(dot(worldPosition, vec3(2.0))))); }")
    {
        Name = "Broken",
    };

    /// <summary>The named values that materials can give it.</summary>
    public IReadOnlyList<ShaderValue> Values { get; } = [.. Declared().Matches(text).Select(Read)];

    /// <param name="finish">That of the renderer's, if it has any.</param>
    internal ShaderProgram ProgramFor(ShaderFeatures features, Shader? finish = null)
    {
        if (generation != Gl.Generation)
        {
            generation = Gl.Generation;
            programs.Clear();
        }
        features &= ~unused;
        if (unused != ShaderFeatures.None || finish is { hasFailed: true })
            finish = null;
        if (programs.TryGetValue((features, finish), out var program))
            return program;
        if (hasFailed)
            return Broken.ProgramFor(features);
        try
        {
            program = Build("model.vert", features.HasFlag(ShaderFeatures.DepthOnly) ? "depth.frag" : "surface.frag", features, text, finish?.text ?? "");
        }
        catch (ContentException error) when ((features & Renderer.SparedAtLowest) != ShaderFeatures.None)
        {
            // A driver may refuse nothing but the finest light.
            program = ProgramFor(features & ~Renderer.SparedAtLowest, finish);
            if (finish is { hasFailed: true })
                program = ProgramFor(features);
            else if (!hasFailed && !isPlain)
            {
                isPlain = true;
                Log.Warning($"Light falls as plainly as it can on the shader {Title}: {error.Message}");
            }
        }
        catch (ContentException error) when (finish is not null)
        {
            // Whose fault it is shows without the finish.
            program = ProgramFor(features);
            if (!hasFailed)
                finish.Fail(error);
        }
        catch (ContentException error) when (this != Broken)
        {
            Fail(error);
            program = Broken.ProgramFor(features);
        }
        programs[(features, finish)] = program;
        return program;
    }

    /// <summary>A program of the engine's own files.</summary>
    internal static ShaderProgram Build(string vertex, string fragment, ShaderFeatures features = ShaderFeatures.None, string surface = "", string finish = "")
    {
        var head = "#version 330 core\n";
        foreach (var feature in Enum.GetValues<ShaderFeatures>())
            if (feature != ShaderFeatures.None && features.HasFlag(feature))
                head += $"#define {feature.ToString().ToUpperInvariant()}\n";
        // Line numbers in the driver's complaints count from the first line of a file's own.
        var own = surface.Length == 0 ? "" : $"#line 1\n{surface}\n";
        if (finish.Length > 0)
            own += $"#define FINISHED\n#line 1\n{finish}\n";
        return ShaderProgram.Compile(head + Part("frame.glsl") + Part(vertex), head + Part("frame.glsl") + Part(fragment).Replace("//SURFACE", own));
    }

    private void Fail(ContentException error)
    {
        hasFailed = true;
        Log.Error($"The shader {Title} can't be used: {error.Message}");
    }

    private static ShaderValue Read(Match match)
    {
        var size = match.Groups[1].Value switch { "float" => 1, "vec2" => 2, "vec3" => 3, "vec4" => 4, _ => 0 };
        var written = match.Groups[3].Value.Replace("vec2(", "").Replace("vec3(", "").Replace("vec4(", "").TrimEnd(')');
        var numbers = written.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
            .Select(n => float.TryParse(n, NumberStyles.Float, CultureInfo.InvariantCulture, out var number) ? number : 0)
            .Concat([0, 0, 0, 0]).ToArray();
        return new ShaderValue(match.Groups[2].Value, size, new Vector4(numbers[0], numbers[1], numbers[2], numbers[3]));
    }

    [GeneratedRegex(@"^\s*uniform\s+(float|vec2|vec3|vec4|sampler2D)\s+(\w+)\s*(?:=\s*([^;]+))?;", RegexOptions.Multiline)]
    private static partial Regex Declared();

    private static string Part(string name)
    {
        if (Parts.TryGetValue(name, out var known))
            return known;
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name) ?? throw new InvalidOperationException($"The engine lacks its {name}.");
        using var reader = new StreamReader(stream);
        return Parts[name] = reader.ReadToEnd();
    }

    private sealed class ShaderReader : ContentReader
    {
        public override IReadOnlyList<string> Endings { get; } = [".glsl"];

        public override object Decode(ContentFile file) => System.Text.Encoding.UTF8.GetString(file.ReadBytes());

        public override Asset Finish(object decoded, ContentFile file) => new Shader((string)decoded);
    }
}

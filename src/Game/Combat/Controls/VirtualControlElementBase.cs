using System.Numerics;
using System.Text.Json;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>An element of the controls on the screen that the player may move, scale and fade.</summary>
public class VirtualControlElementBase : Component
{
    /// <summary>The layout of a player who hasn't changed it.</summary>
    public const string DefaultLayout =
        """
        [{"name":"WeaponClip","position":{"x":406.0,"y":-471.000061,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"Health & Shield","position":{"x":-368.900024,"y":-493.8,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"SwitchWeaponPopup","position":{"x":-377.2002,"y":211.009766,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"JoystickBg","position":{"x":-148.200012,"y":-47.8999939,"z":0.0},"scale":{"x":0.28,"y":0.28,"z":0.28},"alpha":1.0},
        {"name":"Jump","position":{"x":-156.5498,"y":432.0,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"Aim","position":{"x":-226.0,"y":-596.8,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"Knife","position":{"x":-738.0,"y":-544.0,"z":0.0},"scale":{"x":1.00000763,"y":1.00000763,"z":1.00000763},"alpha":1.0},
        {"name":"Fire","position":{"x":-504.41,"y":-800.0,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"UseGranade","position":{"x":-482.0,"y":-450.0,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"MedKit","position":{"x":787.0,"y":368.77,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"Adrenalin","position":{"x":1066.8,"y":268.9,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"Reload","position":{"x":548.0,"y":210.9,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"BattleSeasonInfo","position":{"x":1.60009766,"y":1.39996338,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"ButtonMenu","position":{"x":78.40088,"y":-78.07086,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"ChatMenuButton","position":{"x":234.400085,"y":-78.00006,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0},
        {"name":"ButtonInspect","position":{"x":280.200226,"y":79.39992,"z":0.0},"scale":{"x":1.0,"y":1.0,"z":1.0},"alpha":1.0}]
        """;

    /// <summary>How far the player may scale and fade it.</summary>
    [Authored] private VirtualControlElementSettings settings = new();

    private CanvasGroup? canvas_group;

    public VirtualControlElementSettings Settings => settings;

    /// <summary>Its rectangle in its own space.</summary>
    public (Vector2 Min, Vector2 Max) Bounds => (Rect.Min, Rect.Max);

    public float Alpha
    {
        get => Group.Alpha;
        set => Group.Alpha = value;
    }

    public float Scale
    {
        get => Transform.LocalScale.X;
        set => Transform.LocalScale = new Vector3(value);
    }

    private RectTransform Rect => (RectTransform)Transform;

    private CanvasGroup Group => canvas_group ??= Get<CanvasGroup>() ?? Owner.Add<CanvasGroup>();

    /// <exception cref="JsonException">It is no JSON, or see <see cref="IsUnreadable"/>.</exception>
    public static VirtualControlCompleteParams[] ReadLayout(string json)
    {
        using var text = JsonDocument.Parse(json);
        return [.. text.RootElement.EnumerateArray().Select(VirtualControlCompleteParams.GetParamsFromJson)];
    }

    /// <summary>Whether <see cref="ReadLayout"/> threw this because of the text.</summary>
    public static bool IsUnreadable(Exception error) => error is JsonException or KeyNotFoundException or InvalidOperationException or FormatException;

    /// <summary>Puts each element below an object where a layout says. Elements without an entry stay as they are, and of two entries for one the later counts.</summary>
    public static void Apply(SceneObject root, IReadOnlyList<VirtualControlCompleteParams> layout)
    {
        var elements = root.GetAllInChildren<VirtualControlElementBase>(evenInactive: true);
        foreach (var entry in layout)
            elements.Find(element => element.Owner.Name == entry.name)?.SetCompleteParams(entry);
    }

    /// <param name="percent">0 is as faint as it may be, 1 as strong.</param>
    public void SetAlphaValue(float percent) => Alpha = float.Lerp(settings.min_alpha, settings.max_alpha, percent);

    /// <param name="percent">0 is as small as it may be, 1 as large.</param>
    public void SetScaleValue(float percent) => Scale = float.Lerp(settings.min_scale, settings.max_scale, percent);

    public VirtualControlCompleteParams GetCompleteParams() =>
        new(Owner.Name, new Vector3(Rect.AnchoredPosition, 0), Transform.LocalScale, Alpha);

    public void SetCompleteParams(VirtualControlCompleteParams place)
    {
        Rect.AnchoredPosition = new Vector2(place.position.x, place.position.y);
        Transform.LocalScale = place.scale;
        Alpha = place.alpha;
    }

    /// <summary>Where the player has put an element. Its members are the keys of the stored layout.</summary>
    /// <param name="name">The element's object.</param>
    /// <param name="position">From its anchor, in reference pixels.</param>
    public record struct VirtualControlCompleteParams(string name, SerializableVector3 position, SerializableVector3 scale, float alpha)
    {
        /// <exception cref="KeyNotFoundException">The entry lacks a key.</exception>
        /// <exception cref="InvalidOperationException">A value has the wrong kind.</exception>
        public static VirtualControlCompleteParams GetParamsFromJson(JsonElement node) => new(
            node.GetProperty("name").GetString() ?? "",
            ReadVector(node.GetProperty("position")),
            ReadVector(node.GetProperty("scale")),
            node.GetProperty("alpha").GetSingle());

        private static SerializableVector3 ReadVector(JsonElement node) =>
            new(node.GetProperty("x").GetSingle(), node.GetProperty("y").GetSingle(), node.GetProperty("z").GetSingle());
    }
}

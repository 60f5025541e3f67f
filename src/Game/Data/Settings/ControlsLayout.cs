using System.Text.Json;

namespace Sixfold.Game.Data;

/// <summary>Where the controls lie on a player's screen, as the profile holds it.</summary>
public static class ControlsLayout
{
    /// <summary>The layout of a player who hasn't changed it.</summary>
    public const string Default =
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

    /// <exception cref="JsonException">It is no JSON, or see <see cref="IsUnreadable"/>.</exception>
    public static VirtualControlCompleteParams[] Read(string json)
    {
        using var text = JsonDocument.Parse(json);
        return [.. text.RootElement.EnumerateArray().Select(VirtualControlCompleteParams.GetParamsFromJson)];
    }

    /// <summary>Whether <see cref="Read"/> threw this because of the text.</summary>
    public static bool IsUnreadable(Exception error) => error is JsonException or KeyNotFoundException or InvalidOperationException or FormatException;
}

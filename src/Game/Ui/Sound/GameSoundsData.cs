using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Every sound and tune that the game plays by name. <c>GetClip</c> finds those of the interface.</summary>
public sealed partial class GameSoundsData : DataAsset
{
    private const string AssetPath = "Settings/DataSets/GameSoundsData";

    private static readonly PerWorld<float> progress = new();

    public List<WeaponSounds> WeaponsSounds = [];
    public List<PlayerPlayingEventSound> PlayerPlayingEventSounds = [];

    /// <summary>0 to 1 while it preloads.</summary>
    public static float loadingProgress => progress.Value;

    public static GameSoundsData Instance => DataSet.Load<GameSoundsData>(AssetPath);

    public static IEnumerator PreloadInstance() => DataSet.Preload<GameSoundsData>(AssetPath, static value => progress.Value = value);

    /// <param name="weaponName">The name of the weapon's template.</param>
    /// <param name="sounds">Without any clip when there is no such weapon.</param>
    public bool TryGetWeaponSoundsByName(string weaponName, out WeaponSounds sounds)
    {
        var at = WeaponsSounds.FindIndex(weapon => weapon.WeaponName == weaponName);
        sounds = at < 0 ? default : WeaponsSounds[at];
        return at >= 0;
    }

    public AudioClip? GetWeaponSoundByType(string weaponName, TypeWeaponSound type)
    {
        TryGetWeaponSoundsByName(weaponName, out var sounds);
        return type switch
        {
            TypeWeaponSound.Equip => sounds.Equip,
            TypeWeaponSound.Unequip => sounds.Unequip,
            TypeWeaponSound.Use => sounds.Use,
            TypeWeaponSound.ShutterRelease => sounds.ShutterOn,
            TypeWeaponSound.DetachClip => sounds.DetachClip,
            TypeWeaponSound.AttachClip => sounds.AttachClip,
            TypeWeaponSound.ShutterReset => sounds.ShutterOff,
            TypeWeaponSound.AimOn => sounds.AimOn,
            TypeWeaponSound.AimOff => sounds.AimOff,
            _ => null,
        };
    }

    public bool TryGetPlayerPlayingEventSoundByType(PlayerPlayingEvent type, out PlayerPlayingEventSound sound)
    {
        var at = PlayerPlayingEventSounds.FindIndex(known => known.PlayerPlayingEventType == type);
        sound = at < 0 ? default : PlayerPlayingEventSounds[at];
        return at >= 0;
    }
}

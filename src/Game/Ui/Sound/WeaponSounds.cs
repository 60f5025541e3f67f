using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>What handling one weapon sounds like.</summary>
public struct WeaponSounds
{
    /// <summary>The name of the weapon's template.</summary>
    public string WeaponName;

    public AudioClip? Equip;
    public AudioClip? Unequip;
    public AudioClip? Use;

    /// <summary>Further takes of <see cref="Use"/>, one of which is heard instead from time to time. May be null.</summary>
    public AudioClip[]? MoreUses;

    public AudioClip? ShutterOn;
    public AudioClip? DetachClip;
    public AudioClip? AttachClip;
    public AudioClip? ShutterOff;
    public AudioClip? AimOn;
    public AudioClip? AimOff;
}

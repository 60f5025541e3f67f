namespace Sixfold.Game.Ui;

public enum TypeWeaponSound
{
    Equip = 0,
    Unequip = 1,
    Use = 2,
    ShutterRelease = 3,
    DetachClip = 4,
    AttachClip = 5,
    ShutterReset = 6,
    AimOn = 7,
    AimOff = 8,
}

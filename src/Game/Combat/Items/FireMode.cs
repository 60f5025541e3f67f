namespace Sixfold.Game.Combat;

public enum FireMode
{
    SemiAuto = 0,
    FullAuto = 1,
    Burst = 2,
}

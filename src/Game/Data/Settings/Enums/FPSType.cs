namespace Sixfold.Game.Data;

/// <summary>The values are frames per second.</summary>
public enum FPSType
{
    _40 = 40,
    _60 = 60,
}

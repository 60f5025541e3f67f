namespace Sixfold.Game.Data;

public enum ResolutionType
{
    Half = 0,
    Full = 1,
}

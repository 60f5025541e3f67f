using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A digit of the counter on a weapon.</summary>
public struct StatTrackNumbersData
{
    public int number;
    public Sprite? icon;
}

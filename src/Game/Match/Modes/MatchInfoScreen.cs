using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>A screen that shows how a match stands. Code that opens it needs to know only this class.</summary>
public abstract class MatchInfoScreen : BaseViewController
{
    public enum TypeOpen
    {
        Pause = 0,
        MatchStats = 1,
        FinalResult = 2,
    }
}

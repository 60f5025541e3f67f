using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>The screen that tells how a match stands, as those know it who open it.</summary>
public abstract class MatchInfoScreen : BaseViewController
{
    public enum TypeOpen
    {
        Pause = 0,
        MatchStats = 1,
        FinalResult = 2,
    }
}

using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>The standings, the menu and the result of a match.</summary>
public sealed class GameInfoScreen : BaseViewController
{
    public enum TypeOpen
    {
        Pause = 0,
        MatchStats = 1,
        FinalResult = 2,
    }
}

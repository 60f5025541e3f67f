using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Data;

/// <summary>A help text of a tutorial step.</summary>
public sealed class TutorialInfo
{
    public string description = "";
    public Alignment descriptionAlign = Alignment.Center;
    public Vector2 descriptionPosition;
    public bool isCustomDescriptionPosition;
    public string name = "Default";
    public bool showHandCursor;
    public string title = "";
    public TutorialType type;
}

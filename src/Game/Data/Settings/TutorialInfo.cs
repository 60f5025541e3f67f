using System.Numerics;

namespace Sixfold.Game.Data;

/// <summary>A help text of a tutorial step.</summary>
public sealed class TutorialInfo
{
    public string description = "";
    public Vector2 descriptionPosition;
    public bool isCustomDescriptionPosition;
    public string name = "Default";
    public bool showHandCursor;
    public string title = "";
    public TutorialType type;
}

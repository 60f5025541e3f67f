namespace Sixfold.Engine.Tests;

/// <summary>Stands for the game's own, which writes the words on the templates of the interface.</summary>
public sealed class LocalizedItem : Component
{
    public string stringId = "";
}

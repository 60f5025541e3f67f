using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>Which layers mean what to a character that aims, looks and walks. Masks have one bit for each layer.</summary>
public sealed class CharacterLayerManager : Component
{
    [Authored] private List<string> characters = ["Player", "Character"];
    [Authored] private List<string> enemies = ["Player", "Character"];
    [Authored] private List<string> invisible = ["IgnoreRays", "Overlay", "Effects", "Ui"];

    /// <summary>What carries a character.</summary>
    public int CharacterLayers { get; private set; }

    /// <summary>What can be aimed at: other players too, so ask for the team.</summary>
    public int EnemyLayers { get; private set; }

    /// <summary>What neither stops a look nor a shot.</summary>
    public int InvisibleLayers { get; private set; }

    /// <summary>All else.</summary>
    public int VisibleLayers => ~InvisibleLayers;

    protected override void OnCreate()
    {
        CharacterLayers = MaskOf(characters);
        EnemyLayers = MaskOf(enemies);
        InvisibleLayers = MaskOf(invisible);
    }

    private int MaskOf(List<string> names) => World.Content.LayerMask([.. names]);
}

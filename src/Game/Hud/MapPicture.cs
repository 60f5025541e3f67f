using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>The place of the match, behind all that is told of it afterwards: the player may lie with his face to a wall.</summary>
public sealed class MapPicture : Component
{
    protected override void OnEnable()
    {
        if (Owner.Get<Image>() is not { } image)
            return;
        image.Sprite = World.Content.Load<Sprite>($"Textures/MapIcon/Map{World.ActiveScene.Name}");
        image.Enabled = image.Sprite.Exists();
    }
}

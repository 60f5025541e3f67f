using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>
/// A picture of the map behind the screens after the match. The camera may be looking at a wall, if the player died in front of it.
/// </summary>
public sealed class MapPicture : Component
{
    protected override void OnEnable()
    {
        if (Owner.Get<Image>() is not { } image)
            return;
        image.Sprite = World.Content.Load<Sprite>($"Textures/Maps/Map{World.ActiveScene.Name}");
        image.Enabled = image.Sprite.Exists();
    }
}

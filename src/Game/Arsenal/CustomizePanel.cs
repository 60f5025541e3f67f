using Sixfold.Game.Core;

namespace Sixfold.Game.Arsenal;

/// <summary>The panel under an inspected weapon where its accessories are tried on, bought and equipped.</summary>
public sealed class CustomizePanel : DIBehaviour
{
    public enum State
    {
        None = 0,
        Charms = 1,
        Crosshairs = 2,
        Reticles = 3,
        WeaponSkins = 4,
        IngameShop = 5,
    }
}

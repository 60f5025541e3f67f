using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Combat;

/// <summary>What a crosshair is drawn of.</summary>
public sealed class CrosshairData : DataAsset
{
    public Vector2 LocalScale = Vector2.One;

    /// <summary>Degrees that all parts are turned by.</summary>
    public float AngleOffset;

    public Sprite? CenterCrosshair;
    public Color DefaultColor = Color.White;

    /// <summary>Parts around the middle, drawn as the upper one looks: above first, then on clockwise.</summary>
    public List<Crosshair> Crosshairs = [];

    public sealed class Crosshair
    {
        public Sprite? Sprite;

        /// <summary>It stays where it is when the others move apart.</summary>
        public bool Static;
    }
}

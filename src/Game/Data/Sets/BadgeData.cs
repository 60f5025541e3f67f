using Sixfold.Engine;

namespace Sixfold.Game.Data;

public sealed class BadgeData
{
    public PlayerPlayingEvent type;
    public Sprite? icon;

    /// <summary>Locale id of its caption.</summary>
    public string localizedIdName = "";

    /// <summary>The points it shows and brings.</summary>
    public int rating;
}

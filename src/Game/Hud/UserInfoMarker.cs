using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Name, team and health over a character's head.</summary>
public sealed class UserInfoMarker : Component
{
    /// <summary>Metres above the character's feet.</summary>
    private const float Height = 2;

    /// <summary>What a name and its bar take, in reference pixels.</summary>
    private const float Width = 130, RowHeight = 60;

    /// <summary>The width of the bars, and the height of all that is shown.</summary>
    private const float BarWidth = 84, WholeHeight = 66;

    /// <summary>What score and signs take at the top of the screen, and health and ammunition at its foot.</summary>
    private const float TopHeight = 180, FootHeight = 150;

    /// <summary>What the signs of the keys take at the right: one column, and all three up to this height.</summary>
    private const float KeysWidth = 92, AllKeysWidth = 270, AllKeysHeight = 440;

    /// <summary>How fast a marker makes way for another, a second.</summary>
    private const float Haste = 12;

    /// <summary>The part that moves over the screen.</summary>
    public SceneObject? Content;

    public Label? UserName;
    public MarkerBar? HealthBar;
    public MarkerBar? ShieldBar;
    public MarkerBar? PremiumShieldBar;
    public Image? TeamIndicator;

    /// <summary>Shown while the player of the character speaks.</summary>
    public SpeakerView? Voice;

    public Color IndicatorTeamateColor;
    public Color IndicatorEnemiesColor;

    private UserInfoTraker? _currentUserInfoTraker;

    /// <summary>Where it would stand alone, and how far above that it stands for the sake of others.</summary>
    private float ownHeight, lift;

    private bool isNew;

    /// <summary>How high the marker may stand.</summary>
    private float Ceiling => World.Module<CameraModule>().ScreenSize.Y - TopHeight - WholeHeight * Transform.WorldScale.Y;

    /// <param name="user">The character that is marked.</param>
    /// <param name="characterInfo">The local player's, which decides between friend and enemy.</param>
    /// <param name="camera">Whose view the marker lies over.</param>
    public void UpdateMarker(SceneObject user, UserInfoTraker characterInfo, Camera camera)
    {
        if (user.Get<UserInfoTraker>() is not { } info || user.Get<Health>() is not { } health
            || !ScreenPlace.TryFind(camera, user.Transform.Position + new Vector3(0, Height, 0), out var place) || !IsOnScreen(place))
        {
            Hide();
            return;
        }
        isNew = info != _currentUserInfoTraker;
        _currentUserInfoTraker = info;
        var isFriend = info.IsTeamate(characterInfo.GetTeam());
        var color = isFriend ? IndicatorTeamateColor : IndicatorEnemiesColor;
        UserName.Write(info.GetName());
        UserName?.Color = color;
        TeamIndicator?.Color = color;
        HealthBar?.Show(health.HealthValue, health.MaxHealthValue, isFriend, isNew);
        ShieldBar?.Show(health.ShieldValue, health.MaxShieldValue, isFriend, isNew);
        ShieldBar?.Owner.SetActive(health.ShieldValue > 0);
        PremiumShieldBar?.Show(health.PremiumShieldValue, health.MaxPremiumShieldValue, isFriend, isNew);
        PremiumShieldBar?.Owner.SetActive(health.PremiumShieldValue > 0);
        Voice?.speaker = user.Get<LocalPlayer>()?.Speaker;
        Content?.SetActive(true);
        place = KeepInSight(place);
        ownHeight = place.Y;
        Content?.Transform.Position = place;
    }

    /// <summary>Is to stand over another marker that it would cover. Once it keeps off all others, it has to <see cref="Settle"/>.</summary>
    public void KeepOff(UserInfoMarker other)
    {
        if (Content is not { IsActive: true } own || other.Content is not { IsActive: true } covered)
            return;
        var (place, taken) = (own.Transform.Position, covered.Transform.Position);
        var scale = other.Transform.WorldScale.Y;
        var above = taken.Y + RowHeight * scale;
        if (MathF.Abs(place.X - taken.X) < Width * (1 + scale) / 2 && place.Y < above && place.Y > taken.Y - RowHeight)
            own.Transform.Position = place with { Y = above <= Ceiling ? above : taken.Y - RowHeight };
    }

    /// <summary>Glides to where it is to stand, as a name that jumps can't be read.</summary>
    public void Settle()
    {
        if (Content is not { IsActive: true } own)
            return;
        var place = own.Transform.Position;
        var wanted = place.Y - ownHeight;
        lift = isNew ? wanted : float.Lerp(lift, wanted, Math.Min(1, Haste * Time.Delta));
        own.Transform.Position = place with { Y = ownHeight + lift };
    }

    public void Hide()
    {
        _currentUserInfoTraker = null;
        Content?.SetActive(false);
    }

    private bool IsOnScreen(Vector3 place)
    {
        var room = World.Module<CameraModule>().ScreenSize;
        return place.X >= 0 && place.Y >= 0 && place.X <= room.X && place.Y <= room.Y;
    }

    /// <summary>Whole on the screen, and clear of what always lies at its edges.</summary>
    private Vector3 KeepInSight(Vector3 place)
    {
        var side = Math.Max(BarWidth, UserName?.TextSize.X ?? 0) / 2 * Transform.WorldScale.X;
        var y = Math.Clamp(place.Y, FootHeight, Ceiling);
        // The lower, the further from the edge, so that it slides past the keys.
        var keys = Math.Clamp(AllKeysWidth + AllKeysHeight - y, KeysWidth, AllKeysWidth);
        return place with { X = Math.Clamp(place.X, side + 8, World.Module<CameraModule>().ScreenSize.X - keys - side), Y = y };
    }
}

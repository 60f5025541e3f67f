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
    private const float Width = 130, RowHeight = 48;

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

    /// <param name="user">The character that is marked.</param>
    /// <param name="characterInfo">The local player's, which decides between friend and enemy.</param>
    /// <param name="camera">Whose view the marker lies over.</param>
    public void UpdateMarker(SceneObject user, UserInfoTraker characterInfo, Camera camera)
    {
        if (user.Get<UserInfoTraker>() is not { } info || user.Get<Health>() is not { } health
            || !ScreenPlace.TryFind(camera, user.Transform.Position + new Vector3(0, Height, 0), out var place))
        {
            Hide();
            return;
        }
        var isNew = info != _currentUserInfoTraker;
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
        Content?.Transform.Position = place;
    }

    /// <summary>Stands over another marker that it would cover.</summary>
    public void KeepOff(UserInfoMarker other)
    {
        if (Content is not { IsActive: true } own || other.Content is not { IsActive: true } covered)
            return;
        var (place, taken) = (own.Transform.Position, covered.Transform.Position);
        if (MathF.Abs(place.X - taken.X) < Width && MathF.Abs(place.Y - taken.Y) < RowHeight)
            own.Transform.Position = place with { Y = taken.Y + RowHeight };
    }

    public void Hide()
    {
        _currentUserInfoTraker = null;
        Content?.SetActive(false);
    }
}

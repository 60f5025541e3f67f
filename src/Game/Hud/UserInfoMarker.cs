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

    /// <summary>The width of the bars, and the height of all that is shown, in reference pixels.</summary>
    private const float BarWidth = 84, WholeHeight = 62;

    /// <summary>What is kept free beside a name, for the sign of a voice, and so that another is out of the way before they meet.</summary>
    private const float SideRoom = 23;

    /// <summary>What score and signs take at the top of the screen, and health and ammunition at its foot.</summary>
    private const float TopHeight = 180, FootHeight = 150;

    /// <summary>What the signs of the keys take at the right: one column, and all three up to this height.</summary>
    private const float KeysWidth = 92, AllKeysWidth = 270, AllKeysHeight = 440;

    /// <summary>How fast a marker makes way for another, a second.</summary>
    private const float Haste = 12;

    /// <summary>Seconds after which it returns to its owner's head, so that it doesn't dance while others pass.</summary>
    private const float Patience = 0.6f;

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

    /// <summary>Where it would stand alone.</summary>
    private float ownHeight;

    /// <summary>How far above that it stands for the sake of others, and is to stand.</summary>
    private float lift, wantedLift;

    private bool isNew;
    private double returnTime;

    private float HalfWidth => Math.Max(BarWidth, UserName?.TextSize.X ?? 0) / 2 * Transform.WorldScale.X;

    /// <summary>From its middle to where others may stand beside it.</summary>
    private float Reach => HalfWidth + SideRoom * Transform.WorldScale.X;

    private float FullHeight => WholeHeight * Transform.WorldScale.Y;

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

    /// <summary>
    /// Stands above all that it would cover of those that have their places already, and joins them. It glides there, as a name that jumps
    /// can't be read.
    /// </summary>
    public void TakePlace(List<UserInfoMarker> placed)
    {
        if (Content is not { IsActive: true } own)
            return;
        var needed = FindRoom(placed) - ownHeight;
        if (needed > 0)
            returnTime = Time.Now + Patience;
        if (needed > 0 || isNew || Time.Now >= returnTime)
            wantedLift = needed;
        placed.Add(this);
        lift = isNew ? wantedLift : float.Lerp(lift, wantedLift, Math.Min(1, Haste * Time.Delta));
        own.Transform.Position = own.Transform.Position with { Y = ownHeight + lift };
    }

    public void Hide()
    {
        _currentUserInfoTraker = null;
        Content?.SetActive(false);
    }

    /// <summary>The first height from its own on at which it covers no other.</summary>
    private float FindRoom(List<UserInfoMarker> placed)
    {
        var height = ownHeight;
        for (var i = 0; i < placed.Count; i++)
        {
            var other = placed[i];
            var foot = other.ownHeight + other.wantedLift;
            var aside = MathF.Abs(Content!.Transform.Position.X - other.Content!.Transform.Position.X);
            if (aside >= Reach + other.Reach || height >= foot + other.FullHeight || height + FullHeight <= foot)
                continue;
            height = foot + other.FullHeight;
            // It may cover one there that it was free of before.
            i = -1;
        }
        return height;
    }

    private bool IsOnScreen(Vector3 place)
    {
        var room = World.Module<CameraModule>().ScreenSize;
        return place.X >= 0 && place.Y >= 0 && place.X <= room.X && place.Y <= room.Y;
    }

    /// <summary>Whole on the screen, and clear of what always lies at its edges.</summary>
    private Vector3 KeepInSight(Vector3 place)
    {
        var (screen, side) = (World.Module<CameraModule>().ScreenSize, HalfWidth);
        var y = Math.Clamp(place.Y, FootHeight, screen.Y - TopHeight - FullHeight);
        // The lower, the further from the edge, so that it slides past the keys.
        var keys = Math.Clamp(AllKeysWidth + AllKeysHeight - y, KeysWidth, AllKeysWidth);
        return place with { X = Math.Clamp(place.X, side + 8, screen.X - keys - side), Y = y };
    }
}

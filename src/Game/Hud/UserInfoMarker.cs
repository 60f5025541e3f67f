using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Social;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Name, team and health over a character's head.</summary>
public sealed class UserInfoMarker : Component
{
    /// <summary>Where the marker points and the face is, in metres above the character's feet.</summary>
    private const float Height = 2, FaceHeight = 1.65f;

    /// <summary>The width of the bars, and the height of all that is shown, in reference pixels.</summary>
    private const float BarWidth = 84, WholeHeight = 62;

    /// <summary>What is kept free beside a name, for the sign of a voice, and so that another is out of the way before they meet.</summary>
    private const float SideRoom = 23;

    /// <summary>What score and signs take at the top of the screen, and health and ammunition at its foot.</summary>
    private const float TopHeight = 180, FootHeight = 150;

    /// <summary>What the score alone takes at the top, and the news at its right.</summary>
    private const float ScoreHeight = 90, NewsWidth = 624;

    /// <summary>What the signs of the keys take at the right: one column, and all three up to this height.</summary>
    private const float KeysWidth = 92, AllKeysWidth = 270, AllKeysHeight = 440;

    /// <summary>What badges take above the player's hands: half their width, their height, and where they begin, of the screen's height.</summary>
    private const float BadgesHalf = 120, BadgesHeight = 150, BadgesFoot = 0.205f;

    /// <summary>How fast a marker makes way for another, a second.</summary>
    private const float Haste = 12;

    /// <summary>Seconds after which it returns to its owner, so that it doesn't dance while others pass.</summary>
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

    /// <summary>Where its owner's face is seen, and where it would stand alone.</summary>
    private float faceHeight, ownHeight;

    /// <summary>How far above that it stands for the sake of others, and is to stand.</summary>
    private float lift, wantedLift;

    /// <summary>How low it may stand there.</summary>
    private float floor;

    private bool isNew, isBelowOthers;
    private double returnTime;

    /// <summary>How high the marker may stand.</summary>
    private float Ceiling => World.Module<CameraModule>().ScreenSize.Y - TopHeight - FullHeight;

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
        faceHeight = ScreenPlace.TryFind(camera, user.Transform.Position + new Vector3(0, FaceHeight, 0), out var face) ? face.Y : 0;
        place = KeepInSight(place);
        ownHeight = place.Y;
        if (isNew)
            (wantedLift, isBelowOthers) = (0, false);
        Content?.Transform.Position = place;
    }

    /// <summary>
    /// Stands where it covers none of those that have their places already, above them as long as there is room, and joins them. It glides
    /// there, as a name that jumps can't be read.
    /// </summary>
    public void TakePlace(List<UserInfoMarker> placed)
    {
        if (Content is not { IsActive: true } own)
            return;
        MakeWay(placed);
        placed.Add(this);
        lift = isNew ? wantedLift : float.Lerp(lift, wantedLift, Math.Min(1, Haste * Time.Delta));
        var height = ownHeight + lift;
        own.Transform.Position = own.Transform.Position with { Y = height };
        // The sign is turned: its own width is what is seen as its height.
        TeamIndicator?.Transform.LocalScale = new Vector3(faceHeight > height ? -1 : 1, 1, 1);
    }

    public void Hide()
    {
        _currentUserInfoTraker = null;
        Content?.SetActive(false);
    }

    private void MakeWay(List<UserInfoMarker> placed)
    {
        var above = PassBy(placed, ownHeight, isUp: true);
        if (above != ownHeight)
        {
            var below = PassBy(placed, ownHeight, isUp: false);
            // Below another name it would lie on that one's face, so rather where announcements come and go.
            var isAmongNews = Content!.Transform.Position.X + HalfWidth > World.Module<CameraModule>().ScreenSize.X - NewsWidth;
            var most = isAmongNews ? Ceiling : Ceiling + TopHeight - ScoreHeight;
            var wasBelow = isBelowOthers;
            isBelowOthers = (isBelowOthers || above > most) && below >= floor;
            wantedLift = (isBelowOthers ? below : above) - ownHeight;
            // On its way to the other side it would wipe over the name in between.
            if (isBelowOthers != wasBelow)
                lift = wantedLift;
            returnTime = Time.Now + Patience;
        }
        else if (Time.Now >= returnTime || PassBy(placed, ownHeight + wantedLift, isUp: true) != ownHeight + wantedLift)
        {
            (wantedLift, isBelowOthers) = (0, false);
        }
    }

    /// <summary>The next height from there on at which it covers no other.</summary>
    private float PassBy(List<UserInfoMarker> placed, float height, bool isUp)
    {
        for (var i = 0; i < placed.Count; i++)
        {
            var other = placed[i];
            var foot = other.ownHeight + other.wantedLift;
            var aside = MathF.Abs(Content!.Transform.Position.X - other.Content!.Transform.Position.X);
            // Half a pixel is no cover, or rounding would hold it here for ever.
            if (aside >= Reach + other.Reach || height + 0.5f >= foot + other.FullHeight || height + FullHeight <= foot + 0.5f)
                continue;
            height = isUp ? foot + other.FullHeight : foot - FullHeight;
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

    /// <summary>Whole on the screen, and clear of what always lies at its edges and over the player's hands.</summary>
    private Vector3 KeepInSight(Vector3 place)
    {
        var screen = World.Module<CameraModule>().ScreenSize;
        var side = HalfWidth;
        // The nearer to the middle, the higher, so that it slides past the badges.
        var badges = screen.Y * BadgesFoot + BadgesHeight;
        floor = Math.Clamp(badges + BadgesHalf + side - MathF.Abs(place.X - screen.X / 2), FootHeight, badges);
        var y = Math.Clamp(place.Y, floor, Ceiling);
        // The lower, the further from the edge, so that it slides past the keys.
        var keys = Math.Clamp(AllKeysWidth + AllKeysHeight - y, KeysWidth, AllKeysWidth);
        return place with { X = Math.Clamp(place.X, side + 8, screen.X - keys - side), Y = y };
    }
}

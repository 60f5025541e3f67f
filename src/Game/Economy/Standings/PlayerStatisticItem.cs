using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Lobby;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>A player's row in the standings.</summary>
public sealed class PlayerStatisticItem : DIBehaviour
{
    private const float SecondsToAppear = 0.5f;

    public CanvasGroup? canvasGroup;

    /// <summary>Leads to what can be done about this player; hidden in the local player's own row.</summary>
    public CanvasGroup? infoGroup;

    public SceneObject? firstPlaceBackground, secondPlaceBackground, thirdPlaceBackground, otherPlaceBackground;
    public Label? playerPosition, playerName, playerValue;
    public PlayerAvatar? playerAvatar;

    /// <summary>The sign for what the value has earned this player: a rank, or a league.</summary>
    public Image? playerRank, playerLeague;

    public SceneObject? upDeltaObject, downDeltaObject;
    public Label? upDeltaAmount, downDeltaAmount;

    /// <summary>The button for what can be done about this player was clicked.</summary>
    public event Action<PlayerStatisticItem>? InfoClicked;

    public enum BackgroundType
    {
        FirstPlace = 0,
        SecondPlace = 1,
        ThirdPlace = 2,
        OtherPlace = 3,
    }

    public string UserID { get; set; } = "";

    public string UserName { get; private set; } = "";

    public int UserAvaID { get; private set; }

    /// <param name="position">From 1; 0 when it isn't known.</param>
    /// <param name="my">The player's own row keeps its colour.</param>
    public void SetPosition(int position, bool my)
    {
        playerPosition.Write(position == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"{position}."));
        if (position == 0)
            return;
        if (!my)
            playerPosition?.Color = Color.White;
        SetBackground((BackgroundType)Math.Min(position - 1, (int)BackgroundType.OtherPlace));
    }

    public void SetBackground(BackgroundType type)
    {
        firstPlaceBackground.SafeSetActive(type == BackgroundType.FirstPlace);
        secondPlaceBackground.SafeSetActive(type == BackgroundType.SecondPlace);
        thirdPlaceBackground.SafeSetActive(type == BackgroundType.ThirdPlace);
        otherPlaceBackground.SafeSetActive(type == BackgroundType.OtherPlace);
    }

    /// <param name="delta">Places won since this player was last shown; below 0 places lost.</param>
    public void SetProgress(int delta)
    {
        upDeltaObject.SafeSetActive(delta > 0);
        downDeltaObject.SafeSetActive(delta < 0);
        (delta > 0 ? upDeltaAmount : downDeltaAmount).Write(Math.Abs(delta).ToString(CultureInfo.InvariantCulture));
    }

    public void SetAvatar(Sprite? picture, int avatarId)
    {
        UserAvaID = avatarId;
        playerAvatar?.SetAvatar(picture);
    }

    public void SetName(string name) => playerName.Write(UserName = name);

    public void SetRankIcon(Sprite? picture) => Show(playerRank, picture);

    public void SetLeagueIcon(Sprite? picture) => Show(playerLeague, picture);

    public void SetValue(int value) => playerValue.Write(value.ToString(CultureInfo.InvariantCulture));

    public void OnPlayerInfoClick()
    {
        UISoundType.DefaultButtonClick.Play();
        InfoClicked?.Invoke(this);
    }

    protected override void OnEnable()
    {
        if (!canvasGroup.Exists())
            return;
        canvasGroup.Alpha = 0;
        canvasGroup.TweenAlpha(1, SecondsToAppear);
    }

    private static void Show(Image? image, Sprite? picture)
    {
        image?.Owner.SetActive(picture is not null);
        image?.Sprite = picture;
    }
}

using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Services;

/// <summary>An advertisement as long as nobody advertises: a card of the game's own, with the time that is left until the reward.</summary>
public sealed class VideoPanel : FrontPanel
{
    /// <summary>Seconds to the reward.</summary>
    public float duration = 10;

    /// <summary>They take turns.</summary>
    public List<SceneObject> cards = [];

    /// <summary>Speak of the reward.</summary>
    public List<SceneObject> rewardParts = [];

    /// <summary>Without a reward nobody has to wait.</summary>
    public SceneObject? plainCloseButton;

    public Label? countdownText;
    public Image? countdownRing;

    private static readonly PerWorld<int> shownCards = new();

    private Action<bool>? answer;
    private double endTime;

    /// <param name="isRewarded">The player gets something for it.</param>
    /// <param name="answer">Called once: whether it was watched to its end.</param>
    public static void Play(bool isRewarded, Action<bool> answer)
    {
        var panel = FrontLayer.Show<VideoPanel>("Ui/Front/VideoPanel");
        panel.answer = answer;
        panel.endTime = panel.World.Clock.RealNow + panel.duration;
        var turn = shownCards.Value++;
        for (var i = 0; i < panel.cards.Count; i++)
            panel.cards[i].SetActive(i == turn % panel.cards.Count);
        foreach (var part in panel.rewardParts)
            part.SetActive(isRewarded);
        panel.plainCloseButton?.SetActive(!isRewarded);
        panel.Show(panel.duration);
    }

    public void OnCloseClick() => Answer(false);

    public override void OnEscape() => OnCloseClick();

    protected override void OnFrame()
    {
        if (answer is null)
            return;
        var left = (float)(endTime - World.Clock.RealNow);
        Show(Math.Max(0, left));
        if (left <= 0)
            Answer(true);
    }

    protected override void OnDestroy()
    {
        if (!World.IsQuitting)
            Answer(false);
        base.OnDestroy();
    }

    private void Show(float left)
    {
        countdownText.Write(((int)MathF.Ceiling(left)).ToString(CultureInfo.InvariantCulture));
        countdownRing?.FillAmount = left / duration;
    }

    private void Answer(bool isWatched)
    {
        var asked = answer;
        answer = null;
        Close();
        asked?.Invoke(isWatched);
    }
}

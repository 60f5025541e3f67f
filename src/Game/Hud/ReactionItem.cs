using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>What a player said to another, floating beside the speaker's name for a moment.</summary>
public sealed class ReactionItem : Component
{
    public Image? image;

    /// <summary>Its parent is the background of the whole bubble.</summary>
    public Label? text;

    /// <summary>Names the player who is spoken to.</summary>
    public Label? addressee;

    public CanvasGroup? canvasGroup;

    /// <summary>Seconds.</summary>
    public float timeFadeIn = 0.4f;

    /// <inheritdoc cref="timeFadeIn"/>
    public float timeFadeOut = 0.6f;

    /// <inheritdoc cref="timeFadeIn"/>
    public float delayFadeOut = 1;

    [Inject] private readonly ILocaleService localeService = null!;

    /// <param name="reactionType">What <paramref name="reactionId"/> names.</param>
    /// <param name="reactionId">Id of a text, or number of an emoticon. An unknown one shows nothing.</param>
    public void Init(ReactionType reactionType, string reactionId)
    {
        App.Inject(this);
        var emoticon = reactionType == ReactionType.Emoticon && int.TryParse(reactionId, CultureInfo.InvariantCulture, out var id)
            ? EmoticonsData.Instance.GetEmoticonById(id)?.icon
            : null;
        image?.Owner.SetActive(emoticon is not null);
        image?.Sprite = emoticon;
        text?.Transform.Parent?.Owner.SetActive(emoticon is not null || reactionType == ReactionType.Message);
        text.Write(reactionType == ReactionType.Message ? localeService.GetString(reactionId) : "");
        canvasGroup?.Alpha = 1;
        Tween.Stop(this);
        Transform.LocalScale = new Vector3(1.5f);
        Transform.TweenScale(1, timeFadeIn, Ease.OutBack);
        Tween.Value(this, 1, 0, timeFadeOut, alpha => canvasGroup?.Alpha = alpha, delay: delayFadeOut).OnEnd(Owner.Destroy);
    }
}

using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Data;

namespace Sixfold.Game.Social;

/// <summary>An emoticon among the badges. It pops in and fades out.</summary>
public sealed class EmoticonPlayerPlayEventView : Component
{
    public Image? icon;

    /// <summary>Seconds.</summary>
    public float timeFadeIn = 0.4f;

    /// <inheritdoc cref="timeFadeIn"/>
    public float timeFadeOut = 0.6f;

    /// <inheritdoc cref="timeFadeIn"/>
    public float delayFadeOut = 3;

    /// <param name="id">Shows nothing when it is unknown.</param>
    public void Initialize(int id)
    {
        if (icon is null)
            return;
        icon.Sprite = EmoticonsData.Instance.GetEmoticonById(id)?.icon;
        icon.Enabled = icon.Sprite is not null;
    }

    protected override void OnEnable()
    {
        var group = Get<CanvasGroup>();
        group?.Alpha = 1;
        Tween.Stop(this);
        Transform.LocalScale = new Vector3(2);
        Transform.TweenScale(1, timeFadeIn, Ease.OutBack);
        Tween.Value(this, 1, 0, timeFadeOut, alpha => group?.Alpha = alpha, delay: delayFadeOut).OnEnd(Owner.Destroy);
    }

    /// <summary>One emoticon as players and bots name it to each other.</summary>
    /// <param name="Rarity">The list that the emoticon stands in.</param>
    /// <param name="Index">Its place in that list.</param>
    public sealed record Params(ItemRarity Rarity, int Index);
}

using System.Globalization;
using System.Numerics;
using Sixfold.Engine;

namespace Sixfold.Game.Hud;

/// <summary>A badge with its name and what it brings. It pops in, and fades out where it doesn't stay.</summary>
public sealed class BadgeItem : Component
{
    public Image? icon;
    public Label? nameText;
    public Label? amountText;
    public SceneObject? amountObject;
    public CanvasGroup? canvasGroup;

    /// <summary>Seconds.</summary>
    [Authored] private float _timeFadeIn = 0.4f;

    /// <inheritdoc cref="_timeFadeIn"/>
    [Authored] private float _timeFadeOut = 0.6f;

    /// <inheritdoc cref="_timeFadeIn"/>
    [Authored] private float _delayFadeOut = 3;

    /// <param name="picture">What it shows.</param>
    /// <param name="name">In the player's language.</param>
    /// <param name="amount">Shown with a plus sign.</param>
    /// <param name="isDestroy">Fades out and is gone after its time.</param>
    public void Init(Sprite? picture, string name, int amount, bool isDestroy)
    {
        if (icon is not null)
            icon.Sprite = picture;
        if (nameText is not null)
            nameText.Text = name;
        if (amountText is not null)
            amountText.Text = string.Create(CultureInfo.InvariantCulture, $"+{amount}");
        canvasGroup?.Alpha = 1;
        Tween.Stop(this);
        Transform.LocalScale = new Vector3(2);
        Transform.TweenScale(1, _timeFadeIn, Ease.OutBack);
        if (isDestroy)
            Tween.Value(this, 1, 0, _timeFadeOut, CanvasAlpha, delay: _delayFadeOut).OnEnd(Owner.Destroy);
    }

    public void SetVisibleAmount(bool isShown) => amountObject?.SetActive(isShown);

    public void SetTimeFadeIn(float seconds) => _timeFadeIn = seconds;

    public void SetTimeFadeOut(float seconds) => _timeFadeOut = seconds;

    public void SetDelayFadeOut(float seconds) => _delayFadeOut = seconds;

    private void CanvasAlpha(float alpha) => canvasGroup?.Alpha = alpha;
}

using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Shows the picture for the player's language; without one the image keeps what it shows. Only for whoever builds on the game.</summary>
public sealed class LocalizedImageItem : DIBehaviour
{
    public string stringId = "";

    [Inject] private ILocaleService localeService = null!;

    private Image? image;

    public void ApplyLocalizedSprite()
    {
        if (!string.IsNullOrEmpty(stringId) && image.Exists() && localeService.GetSprite(stringId) is { } sprite)
            image.Sprite = sprite;
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        InitItem();
        Subscribe(NotificationType.LanguageChanged, OnLanguageChanged);
        ApplyLocalizedSprite();
    }

    private void OnLanguageChanged(NotificationType type, NotificationParams? sent) => ApplyLocalizedSprite();

    private void InitItem() => image ??= Get<Image>();
}

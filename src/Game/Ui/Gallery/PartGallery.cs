using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Gives the gallery's controls something to do.</summary>
public sealed class PartGallery : DIBehaviour
{
    public ButtonTimer? timer;

    /// <summary>Chooses the theme of the menus.</summary>
    public CustomDropdown? themes;

    public CustomCheckbox? check;

    /// <summary>Flashes with each click on <see cref="check"/>.</summary>
    public ClickHighlight? flash;

    [Inject] private ILocaleService localeService = null!;

    public void StartTimer() => timer?.StartTimer(5);

    public void PlayScrollSound() => UISoundType.DefaultScrollTick.Play();

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        check!.onClick = flash!.OnHighlightClick;
        themes!.AddOptions(Enum.GetValues<BackgroundDesign>().Select(design => localeService.GetString($"ids_design_{(int)design}")));
        var options = themes.Owner.GetAllInChildren<CustomDropdownItem>();
        for (var i = 0; i < options.Count; i++)
        {
            var design = (BackgroundDesign)i;
            options[i].itemButton!.OnClick.Add(() => Choose(design));
        }
        Choose(GameSettings.Instance.BackgroundDesign);

        void Choose(BackgroundDesign chosen)
        {
            GameSettings.Instance.BackgroundDesign = chosen;
            for (var i = 0; i < options.Count; i++)
                options[i].selectMark.SafeSetActive(i == (int)chosen);
        }
    }
}

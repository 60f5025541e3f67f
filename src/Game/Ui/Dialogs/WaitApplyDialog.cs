using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>Says what the player waits for. The code that opened it closes it.</summary>
public sealed class WaitApplyDialog : BaseViewController
{
    public Label? loadingField;

    [Inject] private ILocaleService localeService = null!;

    /// <param name="data">An array whose first element is a locale id; without one it says that the game is loading.</param>
    public override void InitWithData(object? data)
    {
        var id = data is object?[] and [string asked, ..] && !string.IsNullOrWhiteSpace(asked) ? asked : "ids_loading";
        if (loadingField.Exists())
            localeService.AddLocalizedFieldAction(loadingField, () => GetText(id));
    }

    private string GetText(string id)
    {
        var text = localeService.GetString(id);
        return string.IsNullOrWhiteSpace(text) ? localeService.GetString("ids_loading") : text;
    }
}

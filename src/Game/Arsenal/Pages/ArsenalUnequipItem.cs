using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Economy;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Stands before the things of a class that the player may go without.</summary>
public sealed class ArsenalUnequipItem : DIBehaviour
{
    public Color equipTextColor, unequipTextColor;
    public SceneObject? button;
    public Label? text;
    public LocalizedItem? textName;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly INetService net = null!;

    /// <param name="isEquip">The player wears nothing of this class.</param>
    /// <param name="idsName">Id of the text that names the class.</param>
    public void Init(bool isEquip, string idsName)
    {
        if (textName is not null)
        {
            textName.stringId = idsName;
            textName.ApplyLocalizedString();
        }
        UpdateButtonView(isEquip);
    }

    public void UpdateButtonView(bool isEquiped)
    {
        text.Write(localeService.GetString(isEquiped ? "ids_equipped" : "ids_apply"));
        text?.Color = isEquiped ? equipTextColor : unequipTextColor;
        button.SafeSetActive(!isEquiped);
    }

    /// <summary>Takes off the item of this class that the player wears.</summary>
    public void OnUnequipItem()
    {
        if (FindWorn()?.ItemRecord is { } worn)
            Equipment.TakeOff(worn, net);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.ArsenalForceClick, (_, _) => UpdateButtonView(FindWorn() is null));
    }

    private ArsenalItem? FindWorn() => Transform.Parent?.Owner.GetAllInChildren<ArsenalItem>().FirstOrDefault(card => card.IsEquiped);
}

using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Hud;

/// <summary>How worn one piece of the player's armour is. Hidden when the player wears none.</summary>
public sealed class ArmorDurabilityMonitor : DIBehaviour
{
    public Image? armorImage;
    public ArmorClass type;

    public void OnUpdateArmorsView()
    {
        var armor = UserDBManager.WasInited ? UserDBManager.user.Current.GetIdArmorBySlot((int)type) : 0;
        armorImage?.Enabled = armor > 0;
        if (armor <= 0 || armorImage is null)
            return;
        var wear = DBManager.armorsTable.GetRecordById<ArmorRecord>(armor) is { } piece ? UserDBManager.userItemsDurabilitiesTable.GetRecordByItemId(piece.idItem) : null;
        var percent = wear is { maxDurability: > 0 } ? wear.currentDurability * 100f / wear.maxDurability : 0;
        if (DurabilityLevelsData.Instance.GetLevelByPercent(percent) is { } level)
            (armorImage.Sprite, armorImage.Color) = (level.icon, level.color);
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Subscribe(NotificationType.OnPlayerRespawn, (_, _) => OnUpdateArmorsView());
        OnUpdateArmorsView();
    }
}

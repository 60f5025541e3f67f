using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Combat;

/// <summary>Medkit and adrenaline, out of the player's own stock.</summary>
public sealed partial class VirtualControlsManager
{
    public Button? _buttonMedkit;
    public ButtonTimer? _medkitTimer;
    public Image? _medkitIcon;
    public Image? _medkitGlowIcon;
    public Label? _medkitCount;
    public Button? _buttonAdrenalin;
    public ButtonTimer? _adrenalinTimer;
    public Image? _adrenalinIcon;
    public Image? _adrenalinGlowIcon;
    public Label? _adrenalinCount;

    /// <summary>The whole control with its picture, count and timer.</summary>
    public SceneObject? MedkitButton => _buttonMedkit?.Transform.Parent?.Owner;

    /// <inheritdoc cref="MedkitButton"/>
    public SceneObject? AdrenalinButton => _buttonAdrenalin?.Transform.Parent?.Owner;

    private static ConsumableRecord? Medkit => Find(static user => user.idMedKitSlot);

    private static ConsumableRecord? Adrenalin => Find(static user => user.idAdrenalineSlot);

    public void OnButtonClickUseMedkit() => Heal();

    public void OnButtonClickUseAdrenalin()
    {
        if (Locomotion?.GetAbility<Adrenaline>() is not { IsActive: false } ability || Adrenalin is not { } record || CountOf(record) < 1)
            return;
        ability.InjectAdrenalin(record.consumableLifetime, influenceOnSpread: true);
        CoolDown(_buttonAdrenalin, _adrenalinTimer, record);
        UseUp(record);
        Write(_adrenalinCount, record);
    }

    public void StartUseMedkitButtonTimer()
    {
        if (Medkit is { } record)
            CoolDown(_buttonMedkit, _medkitTimer, record);
    }

    public void UpdateMedkit() => Show(Medkit, _buttonMedkit, _medkitIcon, _medkitGlowIcon, _medkitCount);

    public void UpdateAdrenalin() => Show(Adrenalin, _buttonAdrenalin, _adrenalinIcon, _adrenalinGlowIcon, _adrenalinCount);

    /// <summary>Uses a medkit, if the player is hurt, has one and has waited long enough since the last.</summary>
    internal void Heal()
    {
        if (Character?.Get<Health>() is not { } health || !health.IsAlive() || health.HealthValue >= health.MaxHealthValue
            || _buttonMedkit is { Interactable: false } || Medkit is not { } record || CountOf(record) < 1)
            return;
        health.Heal(record.consumableValue);
        StartUseMedkitButtonTimer();
        UseUp(record);
        Write(_medkitCount, record);
    }

    private void UpdateConsumables()
    {
        UpdateMedkit();
        UpdateAdrenalin();
    }

    private void StopConsumables()
    {
        AllowConsumables(false);
        _medkitTimer?.ForceStop(withCallBack: false);
        _adrenalinTimer?.ForceStop(withCallBack: false);
    }

    private void AllowConsumables(bool isAllowed = true)
    {
        if (_buttonMedkit is not null)
            _buttonMedkit.Interactable = isAllowed;
        if (_buttonAdrenalin is not null)
            _buttonAdrenalin.Interactable = isAllowed;
    }

    /// <summary>Null for an empty slot, and while no profile is loaded.</summary>
    private static ConsumableRecord? Find(Func<UserRecord, int> slot) =>
        UserDBManager.WasInited && slot(UserDBManager.user.Current) is > 0 and var id && DBManager.consumableTable.GetRecordById<ConsumableRecord>(id) is { itemAmmo: not null } record ? record : null;

    private static void UseUp(ConsumableRecord record)
    {
        if (!RangeVisit.IsOpen)
            UserDBManager.userInventory.RemoveItem(record.idItemAmmo, 1, assign: false);
    }

    private static int CountOf(ConsumableRecord record) => UserDBManager.userInventory.GetItemCount(record.idItemAmmo);

    private static void Write(Label? count, ConsumableRecord record)
    {
        if (count is not null)
            count.Text = CountOf(record).ToString(CultureInfo.InvariantCulture);
    }

    private static void Show(ConsumableRecord? record, Button? button, Image? icon, Image? glow, Label? count)
    {
        button?.Owner.SetActive(record is not null);
        if (record is not { item: { } item })
            return;
        Write(count, record);
        WeaponPictures.Show(icon, glow, ItemPictures.Icon(item), ItemPictures.Glow(item), item.ItemRarity);
    }

    private static void CoolDown(Button? button, ButtonTimer? timer, ConsumableRecord record)
    {
        if (button is null)
            return;
        button.Interactable = false;
        if (timer is null)
            button.Interactable = true;
        else
            timer.StartTimer(record.consumableCooldown, () => button.Interactable = true);
    }
}

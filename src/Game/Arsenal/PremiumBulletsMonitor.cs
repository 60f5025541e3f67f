using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Counts what is left of the player's stronger bullets and armour. Hidden while there is neither.</summary>
public sealed class PremiumBulletsMonitor : DIBehaviour
{
    /// <summary>The whole monitor. Not the object of this component, which stays awake.</summary>
    public SceneObject? content;

    public Label? premiumBulletsCount, premiumArmorTimeLeft;
    public Image? bulletIcon, armorIcon;
    public Color enableColor, disableColor;

    /// <summary>Only the two largest parts of the time, without words.</summary>
    public bool isBrief;

    [Inject] private readonly ILocaleService localeService = null!;

    private (int Shots, int Seconds)? shown;

    protected override void OnFrame()
    {
        var user = UserDBManager.user.Current;
        var isArmoured = user.GetDoubleArmorTimeLeft(out var hours, out var minutes, out var seconds);
        var now = (user.DoubleDamageShots, isArmoured ? (hours * 60 + minutes) * 60 + seconds : -1);
        if (shown == now)
            return;
        shown = now;
        content.SafeSetActive(isArmoured || user.DoubleDamageShots > 0);
        premiumBulletsCount.Write(user.DoubleDamageShots.ToString(CultureInfo.InvariantCulture));
        premiumArmorTimeLeft.Write(Tell(hours, minutes, seconds));
        Tint(user.DoubleDamageShots > 0, bulletIcon, premiumBulletsCount);
        Tint(isArmoured, armorIcon, premiumArmorTimeLeft);
    }

    private string Tell(int hours, int minutes, int seconds)
    {
        if (isBrief && hours > 0)
            return localeService.Format("ids_time_count2", hours, minutes);
        var time = hours == 0 ? localeService.Format("ids_time_count", minutes, seconds) : localeService.Format("ids_time_count1", hours, minutes, seconds);
        return isBrief ? time : localeService.Format("ids_gameevent_time_left", time);
    }

    private void Tint(bool isThere, params ReadOnlySpan<Graphic?> parts)
    {
        foreach (var part in parts)
            part?.Color = isThere ? enableColor : disableColor;
    }
}

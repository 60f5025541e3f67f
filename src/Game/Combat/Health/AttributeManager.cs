using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// The numbers of a character: health, shield and premium shield. The client that controls the character knows what they begin with and tells
/// the others. Hits and healing reach each client in a different order, so the controlling client sends its numbers again once nothing has
/// happened for a moment.
/// </summary>
public sealed class AttributeManager : DIPhotonPoolableBehaviour
{
    public const string Health = "Health";
    public const string Shield = "Shield";
    public const string PremiumShield = "PremiumShield";

    /// <summary>Seconds without a hit or healing after which the numbers are sent again.</summary>
    private const float QuietTime = 1;

    /// <summary>
    /// Seconds after a hit in which numbers that arrive may have been sent before the controlling client knew of the hit. They are ignored.
    /// It is less than <see cref="QuietTime"/>, so the numbers sent after that count.
    /// </summary>
    private const double LongestWay = 0.75;

    [Authored] private List<AttributeSetting> attributes = [];

    private Routine? telling;

    /// <summary>On the clock of remote calls; null while nothing has hit the character in this life.</summary>
    private double? lastHit;

    /// <summary>New ones in each match.</summary>
    public IReadOnlyList<Attribute> Attributes { get; private set; } = [];

    /// <summary>Null when the character has none of this name. Of several, the last counts.</summary>
    public Attribute? GetAttribute(string name)
    {
        // No lambda: this is asked many times a frame.
        for (var i = Attributes.Count - 1; i >= 0; i--)
            if (Attributes[i].Name == name)
                return Attributes[i];
        return null;
    }

    /// <summary>From a hit on the clients' numbers may differ. Call it from within the remote call that brings the hit.</summary>
    internal void NoteHit()
    {
        lastHit = Network.Client.CallTime;
        TellOnceQuiet();
    }

    /// <summary>Only does something on the client that controls the character.</summary>
    internal void TellOnceQuiet()
    {
        telling?.Stop();
        telling = View is { IsMine: true } ? Scheduler.After(QuietTime, TellInLife) : null;
    }

    /// <summary>The new master has only counted for itself so far, so it tells the others its numbers.</summary>
    public override void OnMasterSwitched(Player newMaster) => TellOnceQuiet();

    public override void PoolDispose()
    {
        telling?.Stop();
        (telling, lastHit) = (null, null);
        foreach (var attribute in Attributes)
            attribute.CancelAutoUpdate();
        Attributes = [];
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Attributes = attributes.ConvertAll(setting => new Attribute(Owner, setting));
        Hear(Owner, CharacterEvents.Respawn, () => lastHit = null);
        var isOwn = View is { IsOwnedByLocalPlayer: true };
        if (isOwn)
        {
            Subscribe(NotificationType.OnPlayerRespawn, OnPlayerRespawn);
            PutOnArmour();
            TrainHealth();
        }
        foreach (var attribute in Attributes)
            attribute.ResetValue();
        if (View is not { RoomView: not null } view)
            return;
        if (view.IsMine)
            SendValues();
        else
            foreach (var name in (ReadOnlySpan<string>)[nameof(GetShieldValueRPC), nameof(GetHealthValueRPC), nameof(GetPremiumShieldValueRPC)])
                view.Call(name, CallTarget.Others);
    }

    protected override void OnDestroy()
    {
        telling?.Stop();
        foreach (var attribute in Attributes)
            attribute.CancelAutoUpdate();
        base.OnDestroy();
    }

    private void OnPlayerRespawn(NotificationType type, NotificationParams? data)
    {
        PutOnArmour();
        GetAttribute(Shield)?.ResetValue();
        SendValues();
    }

    private void PutOnArmour()
    {
        if (GetAttribute(Shield) is not { } shield)
            return;
        var start = shield.TemplateStartValue + Armour.Protection;
        shield.Begin(start, start, shield.MaxValue);
    }

    private void TrainHealth()
    {
        if (GetAttribute(Health) is not { } health || !UserDBManager.WasInited)
            return;
        var most = health.TemplateMaxValue * (App.GetSettings()?.PlayerSkillsSettings.PlayerHealthMultiplier ?? 1);
        health.Begin(most, most, most);
    }

    private void TellInLife()
    {
        if (Attributes.Any(static attribute => attribute.Left > 0))
            SendValues();
    }

    private void SendValues()
    {
        SendValue(Shield, nameof(SendShieldValueRPC));
        SendValue(Health, nameof(SendHealthValueRPC));
        SendValue(PremiumShield, nameof(SendPremiumShieldValueRPC));
    }

    /// <param name="player">Null for all others.</param>
    private void SendValue(string name, string call, Player? player = null)
    {
        if (View is { IsMine: true } view && GetAttribute(name) is { } attribute)
            view.Call(call, player, attribute.StartValue, attribute.Value, attribute.MaxValue);
    }

    [RemoteCall(FromAnyone = true)]
    private void GetShieldValueRPC(Player sender) => SendValue(Shield, nameof(SendShieldValueRPC), sender);

    [RemoteCall(FromAnyone = true)]
    private void GetHealthValueRPC(Player sender) => SendValue(Health, nameof(SendHealthValueRPC), sender);

    [RemoteCall(FromAnyone = true)]
    private void GetPremiumShieldValueRPC(Player sender) => SendValue(PremiumShield, nameof(SendPremiumShieldValueRPC), sender);

    [RemoteCall]
    private void SendShieldValueRPC(float startValue, float value, float maxValue) => TakeValue(Shield, startValue, value, maxValue);

    [RemoteCall]
    private void SendHealthValueRPC(float startValue, float value, float maxValue) => TakeValue(Health, startValue, value, maxValue);

    [RemoteCall]
    private void SendPremiumShieldValueRPC(float startValue, float value, float maxValue) =>
        TakeValue(PremiumShield, startValue, value, maxValue);

    private void TakeValue(string name, float startValue, float value, float maxValue)
    {
        if (Network.Client.CallTime - lastHit < LongestWay)
            return;
        if (!float.IsFinite(startValue) || !float.IsFinite(value) || !float.IsFinite(maxValue))
            return;
        // Over a line that stood still it was told long before the last hit was known there.
        if (Get<Health>()?.Withholds(Take) is not true)
            Take();

        void Take() => GetAttribute(name)?.Begin(startValue, value, maxValue);
    }
}

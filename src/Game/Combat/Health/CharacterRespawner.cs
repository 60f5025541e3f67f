using Sixfold.Game.Core;
using Sixfold.Online.Rooms;

namespace Sixfold.Game.Combat;

/// <summary>
/// Tells players who join late whether the character is there and when it comes back. Lets a new master bring back the bots that were dead
/// when the last one left.
/// </summary>
public sealed class CharacterRespawner : Respawner
{
    private bool m_Active = true;

    /// <summary>Seconds until the character comes back by itself; 0 when it doesn't.</summary>
    public float TimeToRespawn => RespawnEndTime > 0 ? Math.Max(0, Engine.Time.Until(RespawnEndTime)) : 0;

    public override void OnMasterSwitched(Player newMaster)
    {
        if (View is { IsMine: true })
            CheckRespawnTime();
    }

    public override void PoolStart()
    {
        base.PoolStart();
        if (View is { RoomView: not null, IsMine: false } view)
            view.Call(nameof(GetActiveState), CallTarget.All);
    }

    public override void PoolDispose()
    {
        m_Active = true;
        base.PoolDispose();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        Hear(Owner, CharacterEvents.Activate, OnActivate);
    }

    private void OnActivate(bool isActive) => m_Active = isActive;

    [RemoteCall(FromAnyone = true)]
    private void GetActiveState(Player sender)
    {
        // Send the time that is left, since the clients' clocks differ.
        if (View is { IsMine: true } view)
            view.Call(nameof(SendActiveState), sender, m_Active, RespawnEndTime > 0 ? TimeToRespawn : -1);
    }

    [RemoteCall]
    private void SendActiveState(bool active, float secondsToRespawn)
    {
        if (secondsToRespawn >= 0)
            Expect(secondsToRespawn);
        Get<CharacterLocomotion>()?.Activate(active);
    }

    private void CheckRespawnTime()
    {
        if (RespawnEndTime <= 0)
            return;
        if (TimeToRespawn > 0)
            Schedule(TimeToRespawn);
        else
            Respawn();
    }
}

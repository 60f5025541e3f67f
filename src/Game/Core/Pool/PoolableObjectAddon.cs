using System.Numerics;
using R3;
using Sixfold.Engine;

namespace Sixfold.Game.Core;

/// <summary>
/// Sits on the root of every pooled object: knows its pool and how worn it is, and keeps it from falling out of the level
/// while it is in use.
/// </summary>
public sealed class PoolableObjectAddon : Component
{
    public PhotonView? photon_view;

    /// <summary>Height of the level's floor; taken from the level at every hand-out.</summary>
    public float lower_y;

    private string pool_id = "";
    private bool is_current_active;
    private int usage;
    private IDisposable? position_stream;

    public string PoolId => pool_id;

    /// <summary>It was handed out before.</summary>
    public bool IsDirty { get; set; }

    /// <summary>It is back in the pool.</summary>
    public bool IsCleaned { get; set; }

    /// <summary>How often it was handed out.</summary>
    public int Usage => usage;

    public bool IsCurrentActive => is_current_active;

    public void Init(string pool_id) => this.pool_id = pool_id;

    public void ClearPhotonView() => photon_view?.Clear();

    public void StartCheckNegativeYPos(Observable<float> update_observable, Vector3 start_position)
    {
        is_current_active = true;
        usage++;
        position_stream?.Dispose();
        position_stream = null;
        if ((World.Find<LowerLevelPoint>()?.Transform ?? World.Find<SpawnPoint>()?.Transform) is not { } floor)
            return;
        lower_y = floor.Position.Y;
        if (start_position.Y <= lower_y)
            start_position.Y = lower_y + 1;
        position_stream = update_observable.Subscribe(_ =>
        {
            if (Transform.Position.Y > lower_y - 1)
                return;
            Owner.SetActive(false);
            Transform.Position = start_position;
            Owner.SetActive(true);
        });
    }

    public void StopCheckNegativeYPos()
    {
        is_current_active = false;
        position_stream?.Dispose();
        position_stream = null;
    }

    protected override void OnDestroy() => StopCheckNegativeYPos();
}

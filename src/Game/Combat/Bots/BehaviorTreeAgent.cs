using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Stops a character's tree at his death and starts it anew in his next life, on the client that controls him.</summary>
public sealed class BehaviorTreeAgent : DIPhotonPoolableBehaviour
{
    private BehaviorTree? m_BehaviorTree;

    /// <summary>The tree ran when he died.</summary>
    private bool m_BehaviorTreeEnabled;

    /// <summary>Back in the pool.</summary>
    public bool IsReset { get; private set; }

    /// <summary>Starts the tree at its root if a death has stopped it.</summary>
    public void RestartBehaviour()
    {
        if (!IsControlledHere || !m_BehaviorTreeEnabled)
            return;
        m_BehaviorTreeEnabled = false;
        m_BehaviorTree!.StopBehavior();
        m_BehaviorTree.StartBehavior();
    }

    /// <summary>Lets tree and path finder rest until the next life, also where their character lies dead as this client takes control of him.</summary>
    public void RestUntilRespawn()
    {
        Get<NavAgent>()?.Destination = null;
        if (m_BehaviorTree is not { IsRunning: true })
            return;
        m_BehaviorTreeEnabled = true;
        m_BehaviorTree.StopBehavior();
    }

    public override void PoolAwake()
    {
        base.PoolAwake();
        IsReset = false;
    }

    public override void PoolDispose()
    {
        base.PoolDispose();
        (IsReset, m_BehaviorTreeEnabled) = (true, false);
        if (m_BehaviorTree is not null)
        {
            m_BehaviorTree.Enabled = false;
            m_BehaviorTree.ResetBehavior();
        }
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        m_BehaviorTree = Get<BehaviorTree>() ?? Owner.Add<BehaviorTree>();
        Hear(Owner, CharacterEvents.Death, OnDeath);
        Hear(Owner, CharacterEvents.Respawn, RestartBehaviour);
    }

    private void OnDeath(Vector3 position, Vector3 force, SceneObject? attacker)
    {
        if (IsControlledHere)
            RestUntilRespawn();
    }
}

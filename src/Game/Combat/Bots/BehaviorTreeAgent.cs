using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Combat;

/// <summary>Stops a character's tree when the character dies and starts it anew in the next life, on the client that controls it.</summary>
public sealed class BehaviorTreeAgent : DIPhotonPoolableBehaviour
{
    private BehaviorTree? m_BehaviorTree;

    /// <summary>The tree was running when the character died.</summary>
    private bool m_BehaviorTreeEnabled;

    /// <summary>The character is back in its pool.</summary>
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

    /// <summary>
    /// Stops tree and path finder until the next life. Also needed where the character already lies dead as this client takes control of it.
    /// </summary>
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

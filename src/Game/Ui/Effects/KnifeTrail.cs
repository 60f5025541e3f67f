using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>The arc that a knife leaves for a moment.</summary>
public sealed class KnifeTrail : Component
{
    /// <summary>Seconds.</summary>
    [Authored] private float m_VisibleTime = 0.05f;

    public IEnumerator FadeOut()
    {
        for (var time = 0f; time < m_VisibleTime; time += World.Clock.Delta)
            yield return null;
        ObjectPool.Return(Owner);
    }
}

using Sixfold.Engine;

namespace Sixfold.Game.Ui;

/// <summary>Takes all input while it is there.</summary>
public sealed class UILocker : Component
{
    private bool _isDestroyed;

    public void destroy()
    {
        if (_isDestroyed)
        {
            Log.Error("Trying to destroy already destroyed object");
            return;
        }
        _isDestroyed = true;
        Owner.Destroy();
    }
}

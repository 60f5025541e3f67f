using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Tools;

/// <summary>As long as it is there, the player gets the tools of a developer. Builds for everybody go without.</summary>
public sealed class DebugTools : DIBehaviour
{
    [Inject] private readonly ApplicationSettings _applicationSettings = null!;

    protected override void OnAppInitialized()
    {
        if (_applicationSettings.production)
            this.Destroy();
    }
}

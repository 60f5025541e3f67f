using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Pales what leads to a view that comes later, so that the eye finds what there is to do now.</summary>
public sealed class PaleUntilBuilt : DIBehaviour
{
    public const float Paleness = 0.45f;

    /// <summary>Where it leads.</summary>
    public ViewName leadsTo;

    public List<Graphic> parts = [];

    [Inject] private readonly UiSystemSettings views = null!;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        if (views.IsBuilt(leadsTo))
            return;
        foreach (var part in parts)
            part.Color = part.Color.WithAlpha(Paleness);
    }
}

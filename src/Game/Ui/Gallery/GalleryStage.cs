using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Ui;

/// <summary>Brings the game's services up in the gallery, and shows what needs them.</summary>
public sealed class GalleryStage : Component
{
    public SceneObject? page;

    protected override void OnFirstFrame() => StartRoutine(Build());

    private IEnumerator Build()
    {
        if (!App.HasInstance)
            App.Initialize(boots: false);
        var dialogs = App.Instance.Get<IDialogsService>()!;
        while (dialogs.GetStatus() != ServiceStatus.Running)
            yield return null;

        yield return GameUIData.PreloadInstance();
        yield return GameSoundsData.PreloadInstance();

        if (!dialogs.GetScreensRootTransform().Exists())
        {
            var ground = World.Content.Load<ViewsContainer>("ViewsContainer")!.Copy();
            ground.canvas!.Order = 100;
            ground.Get<CanvasGroup>()!.Alpha = 1;
            ground.GiveLayersTo(dialogs);
        }
        page?.Copy(Transform);
    }
}

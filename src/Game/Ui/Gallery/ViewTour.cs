using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Ui;

/// <summary>
/// Opens each kind of dialog by itself and goes through some languages while it is open. A line at the bottom, the object "TourStep", tells what is to be
/// seen, and "Done" at the end.
/// </summary>
internal sealed class ViewTour(ViewGallery gallery)
{
    private const float StepSeconds = 0.9f;

    private static readonly string[] Languages = ["English", "German", "Thai", "Japanese"];

    private Label caption = null!;

    public IEnumerator Play()
    {
        var language = gallery.Language;
        var step = gallery.World.Content.Load<SceneObject>("Gallery/TourStep")!.Copy();
        caption = step.GetInChildren<Label>()!;
        gallery.SetSound(false);
        gallery.SetMusic(false);
        yield return Show("Alert", gallery.ShowAlert, ViewName.AlertDialog);
        yield return Show("Question", gallery.ShowQuestion, ViewName.AlertDialog);
        yield return Show("Waiting", gallery.ShowWaiting, ViewName.AlertDialog);
        gallery.SetSound(true);
        gallery.SetMusic(true);
        yield return Show("Offer", gallery.ShowOffer, ViewName.ResourcesAlertDialog);
        yield return Show("Wait", gallery.ShowWaitLoader, ViewName.WaitLoaderDialog);
        yield return Show("Later view", gallery.ShowLaterView, ViewName.VictoryScreen);
        foreach (var toast in Languages)
        {
            gallery.SetLanguage(toast);
            gallery.ShowToast();
            yield return Tell("Toast", toast);
        }
        gallery.SetLanguage(language);
        gallery.ShowConfirmation();
        yield return Tell("Confirmation", language);
        while (gallery.IsAnyDialogOpen)
            yield return null;
        caption.Text = "Done";
        yield return Wait.Seconds(3);
        step.Destroy();
    }

    private IEnumerator Show(string name, Action open, ViewName view)
    {
        gallery.SetLanguage(Languages[0]);
        open();
        foreach (var language in Languages)
        {
            gallery.SetLanguage(language);
            yield return Tell(name, language);
        }
        gallery.Close(view);
        yield return Wait.Seconds(0.3f);
    }

    private Wait Tell(string name, string language)
    {
        caption.Text = $"{name}, {language}";
        return Wait.Seconds(StepSeconds);
    }
}

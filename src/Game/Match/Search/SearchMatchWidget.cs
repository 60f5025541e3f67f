using System.Globalization;
using R3;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Match;

/// <summary>Counts down to the quick match while the player does something else. It goes with the search, whoever ends that.</summary>
public sealed class SearchMatchWidget : BaseViewController
{
    public ClipPlayer? searching_panel;
    public Label? searching_txt;
    public SceneObject? match_ready_panel;

    /// <summary>Holds both panels. Hidden where the lobby's own panel shows the same.</summary>
    public SceneObject? notice;

    [Inject] private readonly IMatchLauncherService match_launcher_service = null!;
    [Inject] private readonly INetService netService = null!;
    [Inject] private readonly ILocaleService locale_service = null!;

    private IDisposable? searching_stream;
    private bool isReady;

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        match_launcher_service.OnPlayerSearchingComplete += Ready;
        searching_stream = match_launcher_service.CurrentTimeout.Subscribe(ShowSeconds);
    }

    protected override void OnFrame()
    {
        notice?.SetActive(_dialogsService.IsAnyOpen(static view => view is BaseViewController { ViewType: ViewType.Screen, ViewName: not ViewName.LobbyScreen }));
        // Until its level loads, a match that was found can still be lost.
        if (!match_launcher_service.IsActiveSearching && !(isReady && netService.IsSearching))
            CloseItself(instant: true);
    }

    protected override void onClosedInternal()
    {
        StopWatching();
        base.onClosedInternal();
    }

    protected override void OnDestroy()
    {
        StopWatching();
        base.OnDestroy();
    }

    private void ShowSeconds(int seconds)
    {
        searching_txt.Write(locale_service.Format("ids_looking_match", string.Create(CultureInfo.InvariantCulture, $"00:{seconds:00}")));
        if (seconds <= 0)
            Ready();
    }

    private void Ready()
    {
        StopWatching();
        isReady = true;
        searching_panel.SafeGetSceneObject().SafeSetActive(false);
        match_ready_panel.SafeSetActive(true);
        UISoundType.MatchSearchingComplete.Play();
    }

    private void StopWatching()
    {
        match_launcher_service.OnPlayerSearchingComplete -= Ready;
        searching_stream?.Dispose();
    }
}

using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Match;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>The choice of a map. The search for a match on it begins at once.</summary>
public sealed class ChooseLevelDialog : BaseViewController
{
    public Transform? _content;

    /// <summary>One map: its picture is <c>Picture</c>, its name <c>Label</c>.</summary>
    public Button? _levelButton;

    [Inject] private readonly ILocaleService localeService = null!;
    [Inject] private readonly IMatchLauncherService matchLauncher = null!;

    private readonly List<(Image Image, string Path)> pictures = [];

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        foreach (var level in SceneIds.DeathmatchMaps)
            Add($"ids_mapname_{(int)level}", $"Map{level}", new SearchMatchData(GameModes.Deathmatch, (int)level));
        foreach (var level in SceneIds.BlueprintMaps)
            Add($"ids_blueprint_mapname_{(int)level}", $"Map{level}", new SearchMatchData(GameModes.Blueprint) { Blueprints = [level] });
        foreach (var level in Enum.GetValues<SceneIds.ZombieGameLevels>())
            Add($"ids_mapname_{(int)level}", $"Textures/MapIcon/{level}", OpenMissions);
        Add("ids_mapname_random", null, () => Search(null));
        StartRoutine(ShowPictures());
    }

    /// <summary>They are large: all in one frame would be seen as a jolt.</summary>
    private IEnumerator ShowPictures()
    {
        foreach (var (image, path) in pictures)
        {
            yield return null;
            image.Sprite = World.Content.Load<Sprite>(path);
        }
    }

    private void Add(string name, string picture, SearchMatchData search) => Add(name, $"Textures/MapIcon/{picture}", () => Search(search));

    /// <param name="name">Id of its text.</param>
    /// <param name="picture">Null keeps the template's.</param>
    private void Add(string name, string? picture, Action choose)
    {
        if (_levelButton?.Copy(_content) is not { } button)
            return;
        button.Owner.FindDeep("Label")?.Get<Label>().Write(localeService.GetString(name));
        if (picture is not null && button.Owner.FindDeep("Picture")?.Get<Image>() is { } image)
            pictures.Add((image, picture));
        button.Owner.FindDeep("Question")?.SetActive(picture is null);
        button.OnClick.Add(choose);
    }

    /// <summary>Opens the list of zombie maps, which shows whether the player may play them yet.</summary>
    private void OpenMissions()
    {
        UISoundType.DefaultButtonClick.Play();
        CloseItself(instant: true);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MissionsDialog));
    }

    /// <param name="search">What the search asks for; null for any match.</param>
    private void Search(SearchMatchData? search)
    {
        UISoundType.PlayButton.Play();
        // There is only one search at a time. After this match, which the player has chosen, no other search is to begin by itself.
        matchLauncher.CancelSearching();
        CloseItself(instant: true);
        Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.SearchMatchDialog, data: search?.Write()));
    }
}

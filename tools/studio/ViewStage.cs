using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Lobby;
using Sixfold.Game.Parties;
using Sixfold.Game.Players;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Shot;

/// <summary>What views and their parts need around them: the game's services, its catalogue and a new player's things.</summary>
internal static class ViewStage
{
    private const int MostSteps = 600;

    public static bool IsNeededBy(SceneObject template) => template.GetInChildren<DIBehaviour>(evenInactive: true) is not null;

    /// <summary>Opens the view as the game does, without data; anything else lies on the screen.</summary>
    public static void Show(SceneObject template, World world, Action step)
    {
        var dialogs = StartServices(world, step);
        var ground = world.Content.Load<ViewsContainer>("ViewsContainer")!.Copy();
        ground.Get<CanvasGroup>()!.Alpha = 1;
        ground.GiveLayersTo(dialogs);
        if (template.Get<BaseViewController>() is null)
        {
            template.Copy(ground.ScreensLayer);
            return;
        }
        if (template.Get<TeamLobbyScreen>() is not null)
            Gather(world);
        var name = Enum.TryParse<ViewName>(template.Name, out var known) ? known : default;
        var view = dialogs.CreateDialog(template, name, ViewCreationOptions.DisplayWithoutAnimation);
        try
        {
            view.InitWithData(null);
        }
        catch (Exception error)
        {
            Log.Exception(error, $"{template.Name}, opened without data");
        }
    }

    /// <summary>The party's screen is nothing without a party.</summary>
    private static void Gather(World world)
    {
        world.Module<PlayerBackend>().AccountId = "own";
        App.Instance.Get<PlayerDataService>()!.PlayerName = "Marksman";
        UserDBManager.userFriends.AddItem("friend", FriendStatus.Confirmed, "Nightingale", 4, autoSave: false, friend => friend.onlineStatus = 2);
        UserDBManager.userFriends.AddItem("other", FriendStatus.Confirmed, "Old Willow", 7, autoSave: false);
        var parties = App.Instance.Get<IPartyService>()!;
        parties.Open(null, null);
        var party = parties.Current!;
        party.AddMember("friend", "Nightingale", 4, 1200);
        party.AddMember("far", "Somebody With A Very Long Name", 5, 90000);
        party.ForceSelectedTeam("far", LobbyTeamType.SecondTeam);
        party.UpdateMemberStatus("friend", "friend", 1);
    }

    public static DialogsService StartServices(World world, Action step)
    {
        world.Content.Load<SceneObject>("Settings")!.Copy();
        App.Initialize(boots: false);
        var dialogs = App.Instance.Get<DialogsService>()!;
        for (var i = 0; i < MostSteps && dialogs.GetStatus() != ServiceStatus.Running; i++)
            step();
        DBManager.Init(null, fromAdmin: false).MoveNext();
        // The question for it goes at once where it is granted.
        Platforms.Microphone = new PlayedMicrophone(440) { IsGranted = false };
        // A picture may take its time, whatever this machine's players begin with.
        var settings = GameSettings.Instance;
        (settings.ShaderDetail, settings.ModelDetail, settings.EffectDetail) = (QualityType.High, QualityType.High, EffectDetailType.High);
        settings.IsRealtimeLightingEnabled = true;
        (world.Module<DisplayModule>().QualityLevel, world.Module<DisplayModule>().ResolutionScale) = (1, 1);
        return dialogs;
    }
}

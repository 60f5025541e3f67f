using System.Collections;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Match;
using Sixfold.Game.Parties;
using Sixfold.Game.Services;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>Directs the lobby's scene.</summary>
public sealed partial class MainMenu : DIBehaviour, ILobbyView
{
    private const float SecondsAfterAd = 3;

    /// <summary>The lobby's screen has been shown since the player came. The first showing leads back to the player's party.</summary>
    internal bool WasScreenShown { get; set; }

    /// <summary>Where the player's character stands.</summary>
    public Transform? lobby_character_container;

    /// <summary>Shows what the player was given on its way to the menu.</summary>
    public SceneObject? flyItemPrefab;

    /// <summary>Cases fly larger than other things.</summary>
    public float _flyScale = 1.5f, _caseFlyScale = 2;

    /// <summary>Seconds that it waits in the middle, and that it flies.</summary>
    public float _preFlyDuration = 0.5f, _flyDuration = 0.5f;

    /// <summary>Reference pixels around the middle: of several things given at once, each is seen.</summary>
    public float _preFlyRadius = 70;

    [Inject] private readonly IDialogsService dialogService = null!;
    [Inject] private readonly IAdvertisementService advertisementService = null!;

    /// <inheritdoc cref="LevelLoader.MatchWasFinished"/>
    public static ref bool matchWasFinished => ref LevelLoader.MatchWasFinished;

    /// <inheritdoc cref="LevelLoader.DoubleRewardWatched"/>
    public static ref bool doubleRewardWatched => ref LevelLoader.DoubleRewardWatched;

    protected override void OnCreate()
    {
        // The scene can be looked at without the game.
        if (App.HasInstance)
            base.OnCreate();
    }

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        SubscribeCameras();
        SubscribePreviews();
        SubscribeFriends();
        Subscribe(NotificationType.ResetPlayerSkin, (_, _) => DressCharacter());
        Subscribe(NotificationType.OnEquipToLobbyDraw, (_, _) => LobbyCharacterModelView.Instance?.ReloadManWeapons());
        Subscribe(NotificationType.ChangeTabOnMenuWidget, (_, _) => LobbyCharacterModelView.Instance?.ReloadManWeapons());
        Subscribe(NotificationType.StartFlyItem, (_, data) =>
        {
            if (data?.GetData is object[] { Length: >= 2 } given)
                FlyToMenu((int)given[0], (int)given[1]);
        });
        var user = UserDBManager.user.Current;
        if (!user.is_resolution_change && !TryShowFinishMatchVideoAd(user))
            OpenMenu();
        user.is_resolution_change = false;
        if (!user.isMetaTutorialFinished)
            BeginFirstWalk(user);
        PhotonPool.StaticReinitPool();
        if (lobby_character_container.Exists())
            World.StartRoutine(LobbyCharacterModelView.LoadLobbyCharacterModel(lobby_character_container));
        UISoundType.OpenLobby.Play();
        Dispatch(NotificationType.StartUIMusic, PlayMusicNotificationParams.Create(UIMusicType.LobbyDefaultMusic));
    }

    /// <summary>Begins the first walk, unless the player has fought a match and so knows the lobby.</summary>
    private void BeginFirstWalk(UserRecord user)
    {
        if (user.totalGamePlayCount == 0)
        {
            // At once, so that nothing of the lobby can be pressed before it.
            Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MetaTutorialDialog, ViewCreationOptions.NoShroud | ViewCreationOptions.DisplayWithoutAnimation));
            return;
        }
        user.isMetaTutorialFinished = true;
        user.Save();
    }

    /// <summary>False when none shows, and nothing keeps the menu waiting.</summary>
    private bool TryShowFinishMatchVideoAd(UserRecord user)
    {
        var isDue = matchWasFinished && !doubleRewardWatched && !user.wasPayment;
        matchWasFinished = doubleRewardWatched = false;
        return isDue && advertisementService.ShowVideoAd(AdvertisementType.MatchFinished, null, (_, _) => World.StartRoutine(OpenMenuAfterAd()));
    }

    private IEnumerator OpenMenuAfterAd()
    {
        yield return Wait.Seconds(SecondsAfterAd);
        // The player may have gone into a match meanwhile.
        if (this.Exists())
            OpenMenu();
    }

    private void OpenMenu() => Dispatch(NotificationType.ShowView, ShowViewNotificationParams.Get(ViewName.MainMenuWidget, ViewCreationOptions.DisplayWithoutAnimation));

    /// <summary>The tab where the player finds such an item; null for one without a place of its own.</summary>
    private static MainMenuTab? WhereToFind(DBItemType type) => type switch
    {
        DBItemType.WeaponUpgrade or DBItemType.WeaponAccessories or DBItemType.Armor or DBItemType.Consumable or DBItemType.Skin or DBItemType.WeaponSkin => MainMenuTab.Arsenal,
        DBItemType.Chest => MainMenuTab.Storage,
        _ => null,
    };

    private static void DressCharacter()
    {
        LobbyCharacterModelView.Instance?.LoadSkinForLobbyPlayer();
        LobbyCharacterModelView.Instance?.ReloadManWeapons();
    }

    private void FlyToMenu(int itemId, int count)
    {
        if (dialogService.IsAnyOpen(static view => view.ViewName is ViewName.TeamLobbyScreen or ViewName.ChangeNameDialog or ViewName.OffersScreen)
            || DBManager.itemTable.GetRecordById<ItemRecord>(itemId) is not { } item
            || WhereToFind(item.ItemType) is not { } tab
            || World.Find<MainMenuWidget>()?.GetMainMenuPanelItemByTab(tab) is not { } target
            || FlyItemsContainer.Instance is not { } layer || !flyItemPrefab.Exists())
            return;
        var flying = flyItemPrefab.Copy(layer);
        flying.Get<FlyItem>()?.Init(item, count);
        flying.Transform.LocalScale = Vector3.Zero;
        flying.Transform.TweenScale(item.ItemType == DBItemType.Chest ? _caseFlyScale : _flyScale, _preFlyDuration, Ease.OutBack);
        flying.Transform.TweenPosition(flying.Transform.Position + new Vector3(URandom.visual.insideUnitCircle * _preFlyRadius, 0), _preFlyDuration);
        // It arrives also when the scene ends meanwhile.
        flying.Transform.TweenScale(0.4f, _flyDuration, Ease.InCubic, delay: 2 * _preFlyDuration);
        flying.Transform.TweenX(target.Transform.Position.X, _flyDuration, Ease.OutCubic, delay: 2 * _preFlyDuration);
        flying.Transform.TweenY(target.Transform.Position.Y, _flyDuration, Ease.InCubic, delay: 2 * _preFlyDuration).OnEnd(flying.Destroy);
    }
}

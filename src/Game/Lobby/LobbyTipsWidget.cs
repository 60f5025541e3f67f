using System.Collections;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Hud;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Lobby;

/// <summary>One tip after something happened: it shows once, and not again until the next occasion.</summary>
public sealed class LobbyTipsWidget : TipsWidget
{
    /// <summary>After them the player has read the first tips often enough, followed or not.</summary>
    private const int MatchesOfNewcomer = 5;

    private static readonly PerWorld<bool> areTipsShown = new();
    private static readonly PerWorld<TipType> occasion = new();

    /// <summary>Comes and goes with the tip.</summary>
    public SceneObject? bubble;

    /// <summary>A tip is due.</summary>
    public static ref bool showTips => ref areTipsShown.Value;

    public static ref TipType tipType => ref occasion.Value;

    /// <summary>A player who has fought but upgraded no weapon should hear what helps most for little money.</summary>
    private static bool IsUpgradeDue => UserDBManager.user.Current.totalGamePlayCount is > 0 and <= MatchesOfNewcomer
        && !DBManager.weaponUpgradeTable.Any(static level => level.upgradeLevel > 0 && UserDBManager.userInventory.HasItem(level.idItem));

    protected override void OnAppInitialized()
    {
        base.OnAppInitialized();
        // A case may have brought something to tell about.
        Subscribe(NotificationType.OnCaseClose, (_, _) =>
        {
            if (showTips && Owner.IsActiveInHierarchy)
                OnEnable();
        });
    }

    protected override void InitWidget()
    {
        tempTipList = [];
        if (showTips)
            base.InitWidget();
        showTips = false;
        bubble.SafeSetActive(tempTipList.Count > 0);
    }

    protected override void LoadTipsTexts()
    {
        localePattern = tipType switch
        {
            not TipType.OpenChest when IsUpgradeDue => "ids_upgrade_tips",
            // Nobody is welcomed for years.
            TipType.FirstLaunch when UserDBManager.user.Current.totalGamePlayCount > MatchesOfNewcomer => "ids_load_tips",
            TipType.FirstLaunch => "ids_first_load_tips",
            TipType.Win => "ids_win_tips",
            TipType.Loss => "ids_loss_tips",
            TipType.WinNoADS => "ids_win_noads_tips",
            TipType.LossNoADS => "ids_loss_noads_tips",
            TipType.Draw => "ids_draw_tips",
            TipType.OpenChest => "ids_open_chest_tips",
            _ => localePattern,
        };
        base.LoadTipsTexts();
    }

    protected override IEnumerator ShowTips()
    {
        if (tempTipList.Count > 0)
            textField.Write(tempTipList[URandom.visual.Range(0, tempTipList.Count)]);
        yield break;
    }
}

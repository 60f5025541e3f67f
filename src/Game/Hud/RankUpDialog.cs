using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>Celebrates a new rank, and goes by itself.</summary>
public sealed class RankUpDialog : BaseViewController
{
    public Image? newRankIcon;
    public Label? newRankName;
    public Label? newRankLevel;

    /// <summary>Seconds.</summary>
    public float lifetime = 2.5f;

    [Inject] private readonly ILocaleService localeService = null!;

    /// <param name="data">The rank's number.</param>
    public override void InitWithData(object? data)
    {
        if (data is not int rank)
            return;
        newRankIcon?.Sprite = RankIcons.Instance.GetSpriteByRank(rank);
        newRankName.Write(localeService.GetString(string.Create(CultureInfo.InvariantCulture, $"ids_rank{rank}")));
        newRankLevel.Write(localeService.Format("ids_rank_num", rank));
        CallLater(() => CloseItself(), lifetime);
        UserDBManager.user.Current.is_new_rank = false;
        UserDBManager.user.Current.Save();
    }
}

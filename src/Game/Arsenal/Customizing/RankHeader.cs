using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>The rank that opens a block of tiles, and whether the player still needs it.</summary>
internal static class RankHeader
{
    public static void Show(Image? icon, Label? name, int rank, bool isOpen, Color goodColor, Color badColor, ILocaleService words)
    {
        icon?.Sprite = RankIcons.Instance.GetSpriteByRank(rank);
        name.Write(words.Format(isOpen ? "ids_rank_num" : "ids_rank_required", rank));
        name?.Color = isOpen ? goodColor : badColor;
    }
}

using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Hud;

/// <summary>One reward with its number.</summary>
public sealed class RewardItem : DIBehaviour
{
    public Image? iconImage;
    public Image? iconGlowImage;
    public Label? countText;

    public RewardPack CurrentRewardPack { get; private set; }

    public void Init(RewardPack pack)
    {
        CurrentRewardPack = pack;
        var look = pack.GetIconInfo();
        iconImage?.Sprite = look.item_icon;
        iconGlowImage?.Enabled = look.item_glow_icon is not null;
        iconGlowImage?.Sprite = look.item_glow_icon;
        countText.Write(string.Create(CultureInfo.InvariantCulture, $"x{pack.count}"));
        if (pack.Money is not MoneyType.None and var money)
            countText?.Color = ResourcesConfigs.Instance.GetColorByType(money);
    }
}

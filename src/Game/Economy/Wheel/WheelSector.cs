using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Economy;

/// <summary>One sector of the wheel, drawn upwards from the middle.</summary>
public sealed class WheelSector : Component
{
    private const float FlashSeconds = 0.16f;
    private const int Flashes = 6;

    public Image? ground;
    public Label? text;

    /// <summary>Shown in place of the text by a sector that holds a reward.</summary>
    public RewardFace? item;

    public List<Look> looks = [];

    public SectorData? GetSectorData { get; private set; }

    public void Init(SectorData data)
    {
        GetSectorData = data;
        item?.Owner.SetActive(data is SectorItemData);
        if (data is SectorItemData { prize: var prize })
            item?.Show(prize);
        text.Write(data is SectorBetData bet ? string.Create(CultureInfo.InvariantCulture, $"{bet.multiple}x") : "");
        if (looks.Find(look => look.rarity == data.rarity) is not { } look)
            return;
        ground?.Color = look.groundColor;
        if (text is not null)
            (text.Size, text.Color) = (look.textSize, look.textColor);
    }

    /// <summary>It has won, or the other way round.</summary>
    public void Flash()
    {
        if (ground is { Color: var own })
            ground.TweenColor(Color.Lerp(own, Color.White, 0.6f), FlashSeconds, Ease.Linear).Loops(Flashes, LoopKind.BackAndForth).OnEnd(() => ground.Color = own);
    }

    /// <summary>How sectors of one rarity look.</summary>
    public sealed class Look
    {
        public ItemRarity rarity;
        public Color groundColor, textColor;
        public float textSize = 40;
    }
}

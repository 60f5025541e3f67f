using Sixfold.Engine;
using Sixfold.Game.Combat;
using Sixfold.Game.Data;
using Sixfold.Game.Ui;

namespace Sixfold.Game.Arsenal;

/// <summary>Shows a crosshair outside of a match as it looks there: on a tile, in a dialog.</summary>
public sealed class CrosshairInspect : Component, IItemPicture
{
    /// <summary>Null shows nothing.</summary>
    public CrosshairData? data;

    /// <summary>The parts are made below it.</summary>
    public SceneObject? m_CrosshairsLair;

    public Image? m_CenterCrosshairsImage;

    /// <summary>Reference pixels from the middle to each part, at rest and right after a shot.</summary>
    public float _quadrantOffset = 60, _maxQuadrantOffset = 100;

    /// <summary>Seconds in which the parts are back after a shot.</summary>
    public float _quadrantSpreadDamping = 0.1f;

    private CrosshairPicture? picture;
    private float spread;

    /// <summary>Of all parts; the crosshair brings its own.</summary>
    public Color DefaultColor { get; set; } = Color.White;

    /// <summary>Shows an item that is a crosshair, and hides for anything else.</summary>
    /// <returns>Whether it is one.</returns>
    public bool ShowItem(ItemRecord? item)
    {
        var crosshair = item is { ItemType: DBItemType.WeaponAccessories }
            && DBManager.weaponAccessoriesTable.GetRecordByItemId(item.id) is { typeIndex: (int)WeaponAccessoriesType.Crosshairs } accessory
            ? World.Content.Load<CrosshairData>(accessory.accessoriesPath) : null;
        Owner.SetActive(crosshair is not null);
        SetCrosshairData(crosshair);
        return crosshair is not null;
    }

    public void SetCrosshairData(CrosshairData? crosshair)
    {
        data = crosshair;
        m_CrosshairsLair?.SetActive(crosshair is not null);
        if (crosshair is null || m_CrosshairsLair is null)
            return;
        DefaultColor = crosshair.DefaultColor;
        picture ??= new CrosshairPicture(m_CrosshairsLair.Transform, m_CenterCrosshairsImage);
        picture.Show(crosshair);
        picture.Draw(_quadrantOffset, spread, DefaultColor);
    }

    /// <summary>As a weapon has them.</summary>
    public void SetWeaponCrosshairParameters(float quadrantOffset, float maxQuadrantOffset, float quadrantSpreadDamping)
    {
        (_quadrantOffset, _maxQuadrantOffset, _quadrantSpreadDamping, spread) = (quadrantOffset, maxQuadrantOffset, quadrantSpreadDamping, 0);
        picture?.Draw(_quadrantOffset, spread, DefaultColor);
    }

    /// <summary>The parts jump out as after a shot, and glide back.</summary>
    public void AddCrosshairsSpread() => spread = _maxQuadrantOffset;

    protected override void OnFirstFrame() => SetCrosshairData(data);

    protected override void OnFrame()
    {
        if (picture is null || spread == 0)
            return;
        spread = spread < 0.1f ? 0 : spread * MathF.Exp(-Time.Delta / MathF.Max(0.001f, _quadrantSpreadDamping));
        picture.Draw(_quadrantOffset, spread, DefaultColor);
    }
}

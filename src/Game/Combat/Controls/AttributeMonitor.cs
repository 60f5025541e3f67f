using System.Globalization;
using Sixfold.Engine;
using Sixfold.Game.Core;
using Sixfold.Game.Data;

namespace Sixfold.Game.Combat;

/// <summary>The bar of one attribute, such as health. A second bar behind it follows late, so that a loss is seen.</summary>
public sealed class AttributeMonitor : CharacterMonitor
{
    /// <summary>How fast the second bar follows, a second.</summary>
    private const float Lag = 3;

    public string m_AttributeName = AttributeManager.Health;

    public Image? m_Slider;

    /// <summary>Lies behind the bar.</summary>
    public Image? m_DelayedSlider;

    /// <summary>Comes and goes with the bar of a shield that not everyone has.</summary>
    public SceneObject? m_Companion;

    /// <summary>Tells the points that are left.</summary>
    public Label? m_Text;

    private int shownPoints = -1;

    protected override void OnAttachCharacter(SceneObject? character)
    {
        if (character?.Get<AttributeManager>()?.GetAttribute(m_AttributeName) is { } attribute)
            OnUpdateValue(attribute);
    }

    protected override void Listen(SceneObject character, EventListener ears)
    {
        base.Listen(character, ears);
        ears.Hear(character, Attribute.UpdateValueEvent, OnUpdateValue);
    }

    protected override void PoolUpdate()
    {
        if (m_Slider is null || m_DelayedSlider is null)
            return;
        var (bar, late) = (m_Slider.FillAmount, m_DelayedSlider.FillAmount);
        if (late != bar)
            m_DelayedSlider.FillAmount = late > bar ? float.Lerp(late, bar, Math.Min(1, Lag * Time.Delta)) : bar;
    }

    private void OnUpdateValue(Attribute attribute)
    {
        if (attribute.Name != m_AttributeName || m_Slider is null)
            return;
        if (attribute.Name == AttributeManager.PremiumShield)
        {
            var isShown = attribute.Value > 0 || (UserDBManager.WasInited && UserDBManager.user.Current.IsDoubleArmorActive());
            m_Slider.Owner.SetActive(isShown);
            m_Companion?.SetActive(isShown);
        }
        ShowPoints((int)MathF.Ceiling(attribute.Value));
        var span = attribute.MaxValue - attribute.MinValue;
        m_Slider.FillAmount = span > 0 ? (attribute.Value - attribute.MinValue) / span : 0;
    }

    private void ShowPoints(int points)
    {
        if (m_Text is null || points == shownPoints)
            return;
        shownPoints = points;
        m_Text.Text = points.ToString(CultureInfo.InvariantCulture);
    }
}

using System.Globalization;
using System.Numerics;
using Sixfold.Engine;
using Sixfold.Game.Core;

namespace Sixfold.Game.Hud;

/// <summary>A number over a character that was hit. It stays at the place of the hit for its time.</summary>
public sealed class DamageText : Component
{
    private const float ShownTime = 1.6f;

    public Color _healthDefaultColor = Color.White;
    public Color _healthHeadShotColor = Color.White;
    public Color _shieldDefaultColor = Color.White;
    public Color _shieldHeadShotColor = Color.White;
    public int _defaultFontSize = 55;
    public int _headShotFontSize = 100;

    private Label? _text;
    private Vector3 _worldAnchorPos, _canvasOffset;
    private Camera? _camera;
    private double _destroyTime;
    private float _amount;
    private bool _isHeadShot;

    /// <param name="amount">Points.</param>
    /// <param name="shield">A shield took it.</param>
    /// <param name="isHeadShot">Whether it hit the head.</param>
    /// <param name="worldanchorPos">Where it stands in the level.</param>
    /// <param name="canvasOffset">How far from there, in reference pixels.</param>
    /// <param name="camera">Whose view it lies over.</param>
    public void Initialize(float amount, bool shield, bool isHeadShot, Vector3 worldanchorPos, Vector3 canvasOffset, Camera camera)
    {
        (_worldAnchorPos, _canvasOffset, _camera) = (worldanchorPos, canvasOffset, camera);
        (_amount, _isHeadShot) = (0, false);
        Add(amount, shield, isHeadShot);
        Place();
    }

    /// <summary>Counts another hit of the same moment, as that of a second pellet.</summary>
    public void Add(float amount, bool shield, bool isHeadShot)
    {
        _amount += amount;
        _isHeadShot |= isHeadShot;
        _text ??= Get<Label>();
        if (_text is null)
            return;
        _text.Text = string.Create(CultureInfo.InvariantCulture, $"-{MathF.Ceiling(_amount)}");
        _text.Size = _isHeadShot ? _headShotFontSize : _defaultFontSize;
        _text.Color = (shield, _isHeadShot) switch
        {
            (true, true) => _shieldHeadShotColor,
            (true, false) => _shieldDefaultColor,
            (false, true) => _healthHeadShotColor,
            _ => _healthDefaultColor,
        };
    }

    protected override void OnEnable()
    {
        Transform.LocalScale = Vector3.One;
        _destroyTime = Time.Now + ShownTime;
    }

    protected override void OnLateFrame()
    {
        if (!_camera.Exists() || Time.Now > _destroyTime)
            ObjectPool.Return(Owner);
        else
            Place();
    }

    private void Place()
    {
        var isAhead = ScreenPlace.TryFind(_camera!, _worldAnchorPos, out var place);
        _text?.Enabled = isAhead;
        if (isAhead)
            Transform.Position = place + _canvasOffset;
    }
}
